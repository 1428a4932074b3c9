import { afterNextRender, Component, DestroyRef, type ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import Swiper from 'swiper';
import { Zoom } from 'swiper/modules';

/** One picture over the whole screen; two fingers or a double tap enlarge it. */
@Component({
  selector: 'photo-view',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  template: `
    <div #swiper class="swiper">
      <div class="swiper-wrapper">
        <div class="swiper-slide">
          <div class="swiper-zoom-container">
            <img [src]="address()" alt="" (load)="state.set('shown')" (error)="state.set('failed')" [hidden]="state() === 'failed'" />
          </div>
        </div>
      </div>
    </div>
    @if (state() === 'loading') {
      <ion-spinner [attr.aria-label]="'trwaLadowanie' | translate" />
    } @else if (state() === 'failed') {
      <p role="alert">{{ 'nieMoznaOtworzycPliku' | translate }}</p>
    }
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="closed.emit(null)">
      <ion-icon [icon]="closeIcon" aria-hidden="true" />
    </button>
  `,
  styleUrls: ['../full-screen.css', './photo-view.component.css'],
})
export class PhotoViewComponent {
  readonly address = input.required<string>();
  readonly closed = output<null>();

  private readonly swiper = viewChild.required<ElementRef<HTMLElement>>('swiper');
  protected readonly state = signal<'loading' | 'shown' | 'failed'>('loading');
  protected readonly closeIcon = closeOutline;

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const swiper = new Swiper(this.swiper().nativeElement, { modules: [Zoom], zoom: { maxRatio: 4 } });
      destroyed.onDestroy(() => swiper.destroy());
    });
  }
}
