import { NgComponentOutlet } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { Layers } from '../../core/layers';

/** Draws the open layers of one host, the latest on top. */
@Component({
  selector: 'layer-host',
  imports: [NgComponentOutlet],
  template: `
    @for (layer of shown(); track layer.name) {
      <div class="layer" [class]="layer.options.cssClass" [attr.data-layer]="layer.name">
        <ng-container *ngComponentOutlet="layer.component; inputs: layer.inputs" />
      </div>
    }
  `,
  styles: `
    .layer {
      position: fixed;
      inset: 0;
      /* Over the pages, whose own layers Ionic numbers from 0, and over open modals (from 20001). */
      z-index: 30000;
    }
  `,
})
export class LayerHostComponent {
  readonly host = input<'root' | 'tabs'>('root');
  private readonly layers = inject(Layers);
  protected readonly shown = computed(() =>
    this.layers.shown().filter(layer => (layer.options.host ?? 'root') === this.host()));
}
