import { afterNextRender, Component, DestroyRef, type ElementRef, inject, input, signal, viewChild, ViewEncapsulation } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import Cropper from 'cropperjs';
import { imagesOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { MediaChoiceComponent } from '../media-choice/media-choice.component';

/** What the cut is for, and its size in px. */
const FRAMES = {
  avatar: { width: 1000, height: 1000 },
  card: { width: 1250, height: 1500 },
};
export type CropFrame = keyof typeof FRAMES;

/** Moves and enlarges a picture behind a window, and answers what is seen in it. */
@Component({
  selector: 'photo-crop',
  imports: [IonIcon, MediaChoiceComponent, TranslatePipe],
  template: `
    <span dialogTitle hidden>{{ (frame() === 'avatar' ? 'zdjecieProfilowe' : 'okladka') | translate }}</span>
    <media-choice yes="gotowe" [ready]="isReady()" (answered)="finish($event)">
      <img #image alt="" />
      @if (another()) {
        <button type="button" class="media-disc" [disabled]="!isReady()" [attr.aria-label]="'galeria' | translate" (click)="takeAnother()">
          <ion-icon [icon]="icon" aria-hidden="true" />
        </button>
      }
    </media-choice>
  `,
  styleUrl: './photo-crop.page.css',
  // The window and the handles are made outside the template.
  encapsulation: ViewEncapsulation.None,
  host: { '[class]': 'frame()' },
})
export class PhotoCropPage {
  readonly picture = input.required<Blob>();
  readonly frame = input.required<CropFrame>();
  /** Answers nothing when the person keeps the one that is shown. */
  readonly another = input<() => Promise<Blob | null>>();
  private readonly image = viewChild.required<ElementRef<HTMLImageElement>>('image');
  private readonly panel = inject(Panel<Blob>);
  private readonly addresses: string[] = [];
  private cropper!: Cropper;
  protected readonly isReady = signal(false);
  protected readonly icon = imagesOutline;

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const image = this.image().nativeElement;
      // The cropper keeps to the room that it finds at its beginning, and a modal has none until it comes in.
      const room = new ResizeObserver(([main]) => {
        if (!main!.contentRect.height) return;
        if (!this.cropper) this.begin(image);
        else if (this.isReady()) this.fillScreen();
      });
      room.observe(image.parentElement!);
      destroyed.onDestroy(() => {
        room.disconnect();
        this.cropper?.destroy();
        for (const address of this.addresses) URL.revokeObjectURL(address);
      });
    });
  }

  private begin(image: HTMLImageElement): void {
    const { width, height } = FRAMES[this.frame()];
    image.src = this.addressOf(this.picture());
    this.cropper = new Cropper(image, {
      aspectRatio: width / height,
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
  }

  private addressOf(picture: Blob): string {
    const address = URL.createObjectURL(picture);
    this.addresses.push(address);
    return address;
  }

  /** Else a picture that lies down has a small window. */
  private fillScreen(): void {
    this.cropper.reset();
    const { width, height } = this.cropper.getContainerData();
    const frame = FRAMES[this.frame()];
    const size = Math.min(width / frame.width, height / frame.height);
    const opening = { width: frame.width * size, height: frame.height * size };
    const picture = this.cropper.getCanvasData();
    const scale = Math.max(opening.width / picture.width, opening.height / picture.height);
    const whole = { width: picture.width * scale, height: picture.height * scale };
    this.cropper.setCanvasData({ ...whole, left: (width - whole.width) / 2, top: (height - whole.height) / 2 });
    this.cropper.setCropBoxData({ ...opening, left: (width - opening.width) / 2, top: (height - opening.height) / 2 });
    this.isReady.set(true);
  }

  protected async takeAnother(): Promise<void> {
    const picture = await this.another()!();
    if (!picture) return;
    this.isReady.set(false);
    this.cropper.replace(this.addressOf(picture));
  }

  protected finish(isTaken: boolean): void {
    if (!isTaken) return this.panel.close();
    const cut = this.cropper.getCroppedCanvas({ ...FRAMES[this.frame()], imageSmoothingQuality: 'high' });
    cut.toBlob(picture => this.panel.close(picture ?? undefined), 'image/jpeg', 0.9);
  }
}
