import { afterNextRender, Component, DestroyRef, type ElementRef, inject, input, signal, viewChild, ViewEncapsulation } from '@angular/core';
import Cropper from 'cropperjs';
import { Panel } from '../../core/panels/panel';
import { MediaChoiceComponent } from '../media-choice/media-choice.component';

const SIDE_PX = 1000;

/** Moves and enlarges a picture behind a round window, and answers the square around it. */
@Component({
  selector: 'photo-crop',
  imports: [MediaChoiceComponent],
  template: `
    <media-choice yes="gotowe" [ready]="isReady()" (answered)="finish($event)">
      <img #picture [src]="address()" alt="" />
    </media-choice>
  `,
  styleUrl: './photo-crop.page.css',
  // The window and the handles are made outside the template.
  encapsulation: ViewEncapsulation.None,
})
export class PhotoCropPage {
  readonly address = input.required<string>();
  private readonly picture = viewChild.required<ElementRef<HTMLImageElement>>('picture');
  private readonly panel = inject(Panel<Blob>);
  private cropper!: Cropper;
  protected readonly isReady = signal(false);

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      this.cropper = new Cropper(this.picture().nativeElement, {
        aspectRatio: 1,
        viewMode: 1,
        dragMode: 'move',
        movable: true,
        zoomable: true,
        scalable: false,
        cropBoxMovable: false,
        cropBoxResizable: false,
        toggleDragModeOnDblclick: false,
        background: false,
        guides: false,
        center: false,
        ready: () => this.fillScreen(),
      });
      destroyed.onDestroy(() => this.cropper.destroy());
    });
  }

  /** Else a picture that lies down has a small window. */
  private fillScreen(): void {
    const { width, height } = this.cropper.getContainerData();
    const side = Math.min(width, height);
    const picture = this.cropper.getCanvasData();
    const scale = side / Math.min(picture.width, picture.height);
    const whole = { width: picture.width * scale, height: picture.height * scale };
    this.cropper.setCanvasData({ ...whole, left: (width - whole.width) / 2, top: (height - whole.height) / 2 });
    this.cropper.setCropBoxData({ width: side, height: side, left: (width - side) / 2, top: (height - side) / 2 });
    this.isReady.set(true);
  }

  protected finish(isTaken: boolean): void {
    if (!isTaken) return this.panel.close();
    const square = this.cropper.getCroppedCanvas({ width: SIDE_PX, height: SIDE_PX, imageSmoothingQuality: 'high' });
    square.toBlob(picture => this.panel.close(picture ?? undefined), 'image/jpeg', 1);
  }
}
