import { inject, Service, signal, type Type } from '@angular/core';
import { BackButtonOptions, type BackFlag } from './back-button-options';
import type { CloseTopic, Load } from './overlays';
import { EventBus } from './event-bus';

export interface LayerOptions {
  /** "root" lies over every page, "tabs" over the tabs only and goes with them. */
  host?: 'root' | 'tabs';
  inputs?: Record<string, unknown>;
  flag?: BackFlag;
  closeTopic?: CloseTopic;
  /** Open modals are hidden, not dismissed, until this layer closes. */
  hidesModals?: boolean;
  cssClass?: string;
}

export interface Layer {
  readonly name: string;
  readonly component: Type<unknown>;
  readonly options: LayerOptions;
  readonly inputs: Record<string, unknown>;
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
  readonly shown = signal<readonly Layer[]>([]);

  /** Answers what the layer was closed with. */
  async open<A = void>(name: string, load: Load, options: LayerOptions = {}): Promise<A | undefined> {
    const component = await load();
    this.closing.get(name)?.(undefined);
    const layer: Layer = { name, component, options, inputs: options.inputs ?? {} };
    this.shown.update(layers => layers.some(other => other.name === name)
      ? layers.map(other => other.name === name ? layer : other)
      : [...layers, layer]);
    const endTopic = options.closeTopic && this.bus.takeOver(options.closeTopic, () => this.close(name));
    if (options.flag) void this.backButton.opened(options.flag);
    this.markModals();
    return new Promise<A | undefined>(resolve => this.closing.set(name, answer => {
      endTopic?.();
      if (options.flag) void this.backButton.closed(options.flag);
      resolve(answer as A | undefined);
    }));
  }

  isOpen(name: string): boolean {
    return this.shown().some(layer => layer.name === name);
  }

  close(name: string, answer?: unknown): void {
    const layer = this.shown().find(other => other.name === name);
    if (!layer) return;
    this.shown.update(layers => layers.filter(other => other !== layer));
    this.markModals();
    const done = this.closing.get(name);
    this.closing.delete(name);
    done?.(answer);
  }

  private markModals(): void {
    document.body.classList.toggle('modals-hidden', this.shown().some(layer => layer.options.hidesModals));
  }
}
