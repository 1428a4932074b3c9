import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { Layers } from '../../core/layers';

/** Draws the open layers of one host, the latest on top. */
@Component({
  selector: 'layer-host',
  imports: [NgComponentOutlet],
  template: `
    @for (layer of shown(); track layer.name) {
      <div class="layer" [class]="layer.options.cssClass" [style.z-index]="layer.height" [attr.data-layer]="layer.name">
        <ng-container *ngComponentOutlet="layer.component; inputs: layer.inputs" />
      </div>
    }
  `,
  styles: `
    .layer {
      position: fixed;
      inset: 0;
    }
    /* What nothing may cover, toasts included (from 60000). */
    .layer.on-top {
      z-index: 90000 !important;
    }
    /* Notes that leave the page under them usable; their buttons take taps again. */
    .layer.lets-through {
      z-index: 80000 !important;
      pointer-events: none;
    }
  `,
})
export class LayerHostComponent {
  readonly host = input<'root' | 'tabs'>('root');
  private readonly layers = inject(Layers);
  protected readonly shown = computed(() =>
    this.layers.shown().filter(layer => (layer.options.host ?? 'root') === this.host()));
}
