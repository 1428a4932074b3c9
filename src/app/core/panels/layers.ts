import { afterNextRender, inject, Injector, Service, signal, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { EventBus } from '../events/event-bus';
import { Opened } from './opened';
import { type Load, loadPanel } from './overlays';
import { Panel } from './panel';

export interface LayerOptions {
  /** "root" lies over every page, "tabs" over the tabs and goes with them, if these are shown. */
  host?: 'root' | 'tabs';
  inputs?: Record<string, unknown>;
  /**
   * A page fills the screen. A note leaves what lies under it usable, and its buttons take taps; so does a window, but what
   * opens later lies over it. Nothing may lie over a cover, and it doesn't close for anybody who presses Back.
   */
  kind?: 'page' | 'note' | 'window' | 'cover';
}

export interface Layer {
  readonly name: string;
  readonly host: 'root' | 'tabs';
  readonly component: Type<unknown>;
  readonly options: LayerOptions;
  readonly panel: Panel;
  readonly injector: Injector;
  /** Over the modals that are open when it opens, and under those that open later. */
  readonly height: number;
}

/**
 * App-wide panels that are no modals: the profile card, the conversation, sheets, the screens of a call request. One of
 * each name is open at most; opening it again replaces its inputs and brings it to the top. The shell draws them.
 */
@Service()
export class Layers {
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly bus = inject(EventBus);
  private readonly opened = inject(Opened);
  private readonly answering = new Map<string, (answer: unknown) => void>();
  /** Layers whose component is still being loaded. */
  private readonly opening = new Map<string, LayerOptions>();
  readonly shown = signal<readonly Layer[]>([]);

  /** Answers what the layer was closed with. */
  async open<A = void>(name: string, load: Load, options: LayerOptions = {}): Promise<A | undefined> {
    this.opening.set(name, options);
    let isLeft = false;
    const endLoading = options.kind === 'note' ? () => undefined : this.opened.add({
      dismiss: () => {
        isLeft = true;
        endLoading();
      },
    });
    const component = await loadPanel(load, this.bus);
    endLoading();
    // Closed or opened anew in the meantime.
    if (this.opening.get(name) !== options) return undefined;
    this.opening.delete(name);
    if (!component) return undefined;
    this.answering.get(name)?.(undefined);
    const others = this.shown().filter(other => other.name !== name);
    const { panel, injector } = this.shown().find(other => other.name === name) ?? this.createPanel(name, options);
    const areTabsShown = this.router.url.startsWith('/start-tabs');
    // A page or sheet over all pages would hide what opens among the tabs.
    const isHidden = others.some(({ host, options: { kind } }) => host === 'root' && (!kind || kind === 'page'));
    const host = options.host === 'tabs' && areTabsShown && !isHidden ? 'tabs' : 'root';
    this.shown.set([...others, { name, host, component, options, panel, injector, height: heightOverModals() }]);
    // Back was pressed meanwhile. Only what is there can say whether it may close.
    if (isLeft) afterNextRender(() => void panel.dismiss(), { injector });
    return new Promise<A | undefined>(resolve => this.answering.set(name, answer => resolve(answer as A | undefined)));
  }

  private createPanel(name: string, { kind }: LayerOptions): Pick<Layer, 'panel' | 'injector'> {
    // Another one of its name may be open by the time it closes itself.
    const panel: Panel = new Panel(answer => this.shown().some(layer => layer.panel === panel) && this.close(name, answer));
    if (kind === 'cover') panel.mayClose = () => false;
    return { panel, injector: Injector.create({ providers: [{ provide: Panel, useValue: panel }], parent: this.injector }) };
  }

  isOpen(name: string): boolean {
    return this.shown().some(layer => layer.name === name);
  }

  close(name: string, answer?: unknown): void {
    this.opening.delete(name);
    if (!this.isOpen(name)) return;
    this.shown.update(layers => layers.filter(other => other.name !== name));
    const done = this.answering.get(name);
    this.answering.delete(name);
    done?.(answer);
  }

  /** What opens next would lie under them. One stays in which something has to be finished. */
  closeSheets(): void {
    for (const { name, options, panel } of this.shown()) if (!options.kind && panel.mayClose() === true) this.close(name);
  }

  /** Another page opens, wherever somebody is. Only notes and covers stay. */
  closePages({ except, keepsWindow = false }: { except?: string; keepsWindow?: boolean } = {}): void {
    this.closeSheets();
    const pages = [...this.opening, ...this.shown().map(({ name, options }) => [name, options] as const)];
    for (const [name, { kind }] of pages) if ((kind === 'page' || (kind === 'window' && !keepsWindow)) && name !== except) this.close(name);
  }

  /** Whoever opened them is gone. */
  closeAll(except: readonly string[] = []): void {
    const names = [...this.opening.keys(), ...this.shown().map(({ name }) => name)];
    for (const name of names) if (!except.includes(name)) this.close(name);
  }
}

/** Ionic numbers its modals upwards from 20001. One that gets the same number as a layer stands later in the page. */
const heightOverModals = () =>
  Math.max(20_000, ...[...document.querySelectorAll<HTMLElement>('ion-modal, ion-popover')].map(modal => Number(modal.style.zIndex))) + 1;
