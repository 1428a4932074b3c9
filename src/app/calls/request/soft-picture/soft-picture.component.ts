import { Component, effect, ElementRef, input, viewChild } from '@angular/core';

/**
 * A blurred picture behind everything else. It is drawn once and very small, and gets soft by being stretched: a blur in
 * the style sheet is worked out anew whenever something over it moves, just when camera and connection need the processor.
 */
@Component({
  selector: 'soft-picture',
  template: '<canvas #canvas width="36" height="72"></canvas>',
  styles: `
    :host {
      position: absolute;
      inset: 0;
    }
    canvas {
      width: 100%;
      height: 100%;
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
    // Larger than the canvas, since the edges of a blurred picture are see-through.
    const scale = 1.3 * Math.max(canvas.width / image.width, canvas.height / image.height);
    const [width, height] = [image.width * scale, image.height * scale];
    pen.filter = 'blur(3px) brightness(0.78) saturate(1.5)';
    pen.drawImage(image, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
  }
}
