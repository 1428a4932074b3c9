import { inject, injectAsync, Service, type Type } from '@angular/core';
import { BackButtonOptions, type BackFlag } from './back-button-options';
import { EventBus } from './event-bus';
import { afterStart } from './after-start';
import { type NavParams, NavParamsService, type ParamSlot } from './nav-params.service';
import type { Topics } from './topics';

/** The page is loaded when it opens: `() => import('./x').then(m => m.XPage)`. */
export type Load<C = unknown> = () => Promise<Type<C>>;

/**
 * In a browser, what opens for the first time comes over the network. Null when it doesn't come; the shell says so.
 */
export const loadPanel = (load: Load, bus: EventBus): Promise<Type<unknown> | null> => load().catch(() => {
  bus.publish('app:panel-missing');
  return null;
});

/** Topics without a payload. */
export type CloseTopic = { [K in keyof Topics]: Topics[K] extends void ? K : never }[keyof Topics];

export interface OverlayOptions<S extends ParamSlot = ParamSlot> {
  /** Parameters that the page reads from its slot. */
  params?: { slot: S; value: NavParams[S] };
  /** Inputs of the component. */
  inputs?: Record<string, unknown>;
  /** Set while it is open; the back button then publishes `closeTopic`. */
  flag?: BackFlag;
  closeTopic?: CloseTopic;
  cssClass?: string | string[];
  /** A modal that fills the screen and comes from its side, as the next page does. */
  isPage?: boolean;
  /** The tapped element's event, at which a popover opens. */
  event?: Event;
}

/**
 * Opens modals and popovers and gives their answer back: what the page passed to `dismiss`, or
 * undefined when it was closed without one. Sets and clears the back flag and hears the close topic.
 */
@Service()
export class Overlays {
  private readonly modals = injectAsync(() => import('@ionic/angular/modal-controller').then(m => m.ModalController), { prefetch: afterStart });
  private readonly popovers = injectAsync(() => import('@ionic/angular/popover-controller').then(m => m.PopoverController), { prefetch: afterStart });
  private readonly backButton = inject(BackButtonOptions);
  private readonly params = inject(NavParamsService);
  private readonly bus = inject(EventBus);

  async modal<A, S extends ParamSlot = ParamSlot>(load: Load, options: OverlayOptions<S> = {}): Promise<A | undefined> {
    const component = await this.prepare(load, options);
    if (!component) return undefined;
    const { slideIn, slideOut } = options.isPage ? await import('./slide-animation') : {};
    const cssClass = [options.isPage ? 'modal-page' : '', options.cssClass ?? ''].flat();
    const modal = await (await this.modals()).create({
      component, componentProps: options.inputs, cssClass, enterAnimation: slideIn, leaveAnimation: slideOut,
    });
    return this.present(modal, options.flag ?? 'modal', options.closeTopic ?? 'modal:close');
  }

  async popover<A, S extends ParamSlot = ParamSlot>(load: Load, options: OverlayOptions<S> = {}): Promise<A | undefined> {
    const component = await this.prepare(load, options);
    if (!component) return undefined;
    const popover = await (await this.popovers()).create({
      component, componentProps: options.inputs, cssClass: options.cssClass, event: options.event,
    });
    return this.present(popover, options.flag ?? 'dropdown', options.closeTopic ?? 'popover:close');
  }

  /** A small question over everything that is open; it closes first. Answers true only for a clear yes. */
  async ask<S extends ParamSlot>(load: Load, slot: S, value: NavParams[S]): Promise<boolean> {
    const answer = await this.modal<{ response: boolean }, S>(load, {
      params: { slot, value }, flag: 'closeHighest', closeTopic: 'close-highest-element', cssClass: ['web-center', 'question'],
    });
    return answer?.response === true;
  }

  /** Every modal and popover, the topmost first. */
  async closeAll(): Promise<void> {
    for (const controller of [await this.popovers(), await this.modals()]) {
      for (let top = await controller.getTop(); top; top = await controller.getTop()) {
        // One that refuses to close would come up for ever.
        if (!await top.dismiss()) break;
      }
    }
  }

  private async prepare<S extends ParamSlot>(load: Load, { params }: OverlayOptions<S>): Promise<Type<unknown> | null> {
    const [component] = await Promise.all([loadPanel(load, this.bus), params && this.params.write(params.slot, params.value)]);
    return component;
  }

  /** Screen readers call a dialog by its heading, which lies outside its frame's own tree. */
  private name({ target }: Event): void {
    const overlay = target as HTMLElement;
    const frame = overlay.shadowRoot?.querySelector('[role=dialog]');
    const heading = overlay.querySelector('h1, h2, [role=heading]');
    if (frame && heading) frame.ariaLabelledByElements = [heading];
  }

  private async present<A>(overlay: HTMLIonModalElement | HTMLIonPopoverElement, flag: BackFlag, topic: CloseTopic): Promise<A | undefined> {
    // The newest overlay alone hears the topic, so that stacked ones close one press at a time.
    const end = this.bus.takeOver(topic, () => void overlay.dismiss());
    overlay.addEventListener('willPresent', this.name);
    try {
      this.backButton.opened(flag);
      await overlay.present();
      return (await overlay.onDidDismiss<A>()).data;
    } finally {
      end();
      this.backButton.closed(flag);
    }
  }
}
