import { inject, Service, signal, type Type } from '@angular/core';
import { BackButtonOptions, type BackFlag } from './back-button-options';
import { type CloseTopic, type Load, loadPanel } from './overlays';
import { EventBus } from './event-bus';

export interface LayerOptions {
  /** "root" lies over every page, "tabs" over the tabs only and goes with them. */
  host?: 'root' | 'tabs';
  inputs?: Record<string, unknown>;
  flag?: BackFlag;
  closeTopic?: CloseTopic;
  /** The modals that are open when it opens are hidden, not dismissed, until this layer closes. */
  hidesModals?: boolean;
  cssClass?: string;
}

export interface Layer {
  readonly name: string;
  readonly component: Type<unknown>;
  readonly options: LayerOptions;
  readonly inputs: Record<string, unknown>;
  /** Over the modals that are open when it opens, and under those that open later. */
  readonly height: number;
}

/**
 * App-wide overlays that are no modals: the profile card, the conversation, the screens of a call
 * request. One of each name is open at most; opening it again replaces its inputs. The shell draws
 * them; a layer's component closes itself with `layers.close(name, answer)`.
 */
@Service()
export class Layers {
  private readonly backButton = inject(BackButtonOptions);
  private readonly bus = inject(EventBus);
  private readonly closing = new Map<string, (answer: unknown) => void>();
  /** Layers whose component is still being loaded. */
  private readonly opening = new Map<string, LayerOptions>();
  readonly shown = signal<readonly Layer[]>([]);

  /** Answers what the layer was closed with. */
  async open<A = void>(name: string, load: Load, options: LayerOptions = {}): Promise<A | undefined> {
    this.opening.set(name, options);
    const component = await loadPanel(load, this.bus);
    // Closed or opened anew in the meantime.
    if (this.opening.get(name) !== options) return undefined;
    this.opening.delete(name);
    if (!component) return undefined;
    this.closing.get(name)?.(undefined);
    const layer: Layer = { name, component, options, inputs: options.inputs ?? {}, height: heightOverModals() };
    this.shown.update(layers => layers.some(other => other.name === name)
      ? layers.map(other => other.name === name ? layer : other)
      : [...layers, layer]);
    const endTopic = options.closeTopic && this.bus.takeOver(options.closeTopic, () => this.close(name));
    if (options.flag) this.backButton.opened(options.flag);
    this.markModals();
    return new Promise<A | undefined>(resolve => this.closing.set(name, answer => {
      endTopic?.();
      if (options.flag) this.backButton.closed(options.flag);
      resolve(answer as A | undefined);
    }));
  }

  isOpen(name: string): boolean {
    return this.shown().some(layer => layer.name === name);
  }

  close(name: string, answer?: unknown): void {
    this.opening.delete(name);
    const layer = this.shown().find(other => other.name === name);
    if (!layer) return;
    this.shown.update(layers => layers.filter(other => other !== layer));
    this.markModals();
    const done = this.closing.get(name);
    this.closing.delete(name);
    done?.(answer);
  }

  /** Whoever opened them is gone. */
  closeAll(except: readonly string[] = []): void {
    const names = [...this.opening.keys(), ...this.shown().map(({ name }) => name)];
    for (const name of names) if (!except.includes(name)) this.close(name);
  }

  private markModals(): void {
    const shown = this.shown();
    const hiding = Math.max(0, ...shown.filter(layer => layer.options.hidesModals).map(layer => layer.height));
    for (const modal of openModals()) {
      // A question that the layer itself asks stays in sight.
      modal.classList.toggle('hidden-by-layer', Number(modal.style.zIndex) < hiding);
      // An open modal takes every focus back to itself, also from the fields of a layer above it.
      modal.classList.toggle('ion-disable-focus-trap', shown.length > 0);
    }
  }
}

const openModals = () => document.querySelectorAll<HTMLElement>('ion-modal, ion-popover');

/** Ionic numbers its modals upwards from 20001. One that gets the same number as a layer stands later in the page. */
const heightOverModals = () => Math.max(20_000, ...[...openModals()].map(modal => Number(modal.style.zIndex))) + 1;
