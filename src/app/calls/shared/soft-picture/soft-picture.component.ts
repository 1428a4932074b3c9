import { Component, effect, ElementRef, input, viewChild } from '@angular/core';

/**
 * A blurred picture behind everything else. It is drawn once and very small, and gets soft by being stretched: a blur in
 * the style sheet is worked out anew whenever something over it moves, just when camera and connection need the processor.
 */
@Component({
  selector: 'soft-picture',
  template: '<canvas #canvas width="48" height="96"></canvas>',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      overflow: hidden;
    }
    /* The picture's edges are less soft, and stay outside. */
    canvas {
      position: absolute;
      inset: -15%;
      width: 130%;
      height: 130%;
      object-fit: cover;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class SoftPictureComponent {
  readonly source = input.required<string>();
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    effect(() => {
      const image = new Image();
      image.onload = () => this.draw(image);
      image.src = this.source();
    });
  }

  private draw(image: HTMLImageElement): void {
    const { nativeElement: canvas } = this.canvas();
    const pen = canvas.getContext('2d')!;
    const scale = Math.max(canvas.width / image.width, canvas.height / image.height);
    const [width, height] = [image.width * scale, image.height * scale];
    pen.save();
    pen.drawImage(image, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
    // Not every web view has the canvas's own blur. Each step is the mean of the picture and the same one beside it.
    pen.globalAlpha = 0.5;
    for (const shift of [1, -2, 4, -5]) {
      pen.drawImage(canvas, shift, 0);
      pen.drawImage(canvas, 0, shift);
    }
    // Darker and more vivid.
    pen.globalCompositeOperation = 'multiply';
    pen.drawImage(canvas, 0, 0);
    pen.restore();
  }
}
