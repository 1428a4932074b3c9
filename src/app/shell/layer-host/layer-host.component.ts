import { NgComponentOutlet } from '@angular/common';
import { afterRenderEffect, type AnimationCallbackEvent, Component, computed, Directive, ElementRef, inject, input } from '@angular/core';
import { type Layer, Layers } from '../../core/panels/layers';
import { Opened } from '../../core/panels/opened';

/** What is drawn is open: Back closes it, and it has the keyboard. */
@Directive({ selector: '[drawnLayer]' })
export class DrawnLayerDirective {
  readonly drawnLayer = input.required<Layer>();

  constructor() {
    const { nativeElement: element } = inject<ElementRef<HTMLElement>>(ElementRef);
    const opened = inject(Opened);
    // Opened again with other inputs, it comes to the top.
    afterRenderEffect({
      // Before a field in it takes the focus: whoever had that gets it back in the end.
      write: onCleanup => {
        const { panel, options: { kind } } = this.drawnLayer();
        if (kind === 'note' || kind === 'window') return;
        onCleanup(opened.add({ element, ...(kind === 'page' && { comingIn: movementsOf(element) }), dismiss: () => panel.dismiss() }));
      },
    });
  }
}

/** Draws the open layers of one host, the latest on top. */
@Component({
  selector: 'layer-host',
  imports: [DrawnLayerDirective, NgComponentOutlet],
  template: `
    @for (layer of shown(); track layer.name) {
      <div class="layer" tabindex="-1" [class]="layer.options.kind" [style.z-index]="layer.height" [attr.data-layer]="layer.name"
        [drawnLayer]="layer" (animate.leave)="leave($event)">
        <ng-container *ngComponentOutlet="layer.component; inputs: layer.options.inputs; injector: layer.injector" />
      </div>
    }
  `,
  styleUrl: './layer-host.component.css',
})
export class LayerHostComponent {
  readonly host = input<'root' | 'tabs'>('root');
  private readonly layers = inject(Layers);
  protected readonly shown = computed(() => this.layers.shown().filter(({ host }) => host === this.host()));

  /** It is closed already. What one still sees of it takes no tap, and moves out as its styles say for `.leaving`. */
  protected leave({ target, animationComplete }: AnimationCallbackEvent): void {
    const layer = target as HTMLElement;
    // Signs in it may beat for a long time yet.
    const others = new Set(layer.getAnimations({ subtree: true }));
    layer.inert = true;
    layer.classList.add('leaving');
    const movingOut = layer.getAnimations({ subtree: true }).filter(movement => !others.has(movement));
    void Promise.allSettled(movingOut.map(({ finished }) => finished)).then(() => animationComplete());
  }
}

/** Over when nothing in it comes, goes or changes any more, except what never stops. */
const movementsOf = (element: HTMLElement): Promise<unknown> => Promise.allSettled(element.getAnimations({ subtree: true })
  .filter(({ effect }) => effect!.getComputedTiming().endTime !== Infinity).map(({ finished }) => finished));
