import { afterNextRender, Component, DestroyRef, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { BarcodeDetector } from 'qr/decode.js';
import { pause } from '../../pause';
import { openCamera, stopAll } from '../camera';
import { CameraMissingComponent } from '../camera-missing/camera-missing.component';

/** Between two looks, so that a slow phone can still answer a tap. */
const PAUSE_MS = 100;

/** Looks through the camera for somebody's DrovoQR, and ends with the token in it. */
@Component({
  selector: 'scanner-screen',
  imports: [CameraMissingComponent, IonIcon, IonSpinner, TranslatePipe],
  template: `
    <video #view [hidden]="stage() !== 'live'" [muted]="true" autoplay playsinline></video>
    @switch (stage()) {
      @case ('starting') {
        <ion-spinner [attr.aria-label]="'trwaLadowanie' | translate" />
      }
      @case ('live') {
        <div class="frame"></div>
        <h1>{{ 'skanujDrovoQR' | translate }}</h1>
      }
      @case ('missing') {
        <camera-missing (again)="start()">{{ 'permissionAllowCamera' | translate }}</camera-missing>
      }
    }
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="closed.emit(null)">
      <ion-icon [icon]="closeIcon" aria-hidden="true" />
    </button>
  `,
  styleUrls: ['../full-screen.css', './scanner-screen.component.css'],
})
export class ScannerScreenComponent {
  readonly closed = output<string | null>();

  private readonly view = viewChild.required<ElementRef<HTMLVideoElement>>('view');
  private stream: MediaStream | null = null;
  private isOpen = true;
  protected readonly stage = signal<'starting' | 'live' | 'missing'>('starting');
  protected readonly closeIcon = closeOutline;

  constructor() {
    afterNextRender(() => void this.start());
    inject(DestroyRef).onDestroy(() => {
      this.isOpen = false;
      this.release();
    });
  }

  protected async start(): Promise<void> {
    this.release();
    this.stage.set('starting');
    try {
      const stream = this.stream = await openCamera('environment', false);
      if (!this.isOpen) return stopAll(stream);
      const video = this.view().nativeElement;
      video.srcObject = stream;
      await video.play();
      this.stage.set('live');
      await this.look(video);
    } catch {
      if (this.isOpen) this.stage.set('missing');
    }
  }

  private release(): void {
    if (this.stream) stopAll(this.stream);
  }

  private async look(video: HTMLVideoElement): Promise<void> {
    const detector = new BarcodeDetector({ formats: ['qr_code'] });
    while (this.isOpen) {
      const [code] = await detector.detect(video);
      const token = code && tokenIn(code.rawValue);
      if (token) return this.closed.emit(token);
      await pause(PAUSE_MS);
    }
  }
}

/** Codes of anybody else may say anything. */
function tokenIn(text: string): string | null {
  try {
    const { hash } = JSON.parse(text) as { hash?: unknown };
    // It becomes a step of an address, where dots alone lead elsewhere.
    return ['string', 'number'].includes(typeof hash) && !/^\.{0,2}$/.test(`${hash}`) ? `${hash}` : null;
  } catch {
    return null;
  }
}
