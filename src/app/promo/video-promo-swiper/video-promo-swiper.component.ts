/*
 * Shows one player's video in a floating window that a finger can drag. A press is kept in
 * touched; moves become a position in dragged once they go beyond a tap, and letting go stores the
 * place in the settings and clears both. The window takes its place from dragged while there is
 * one and from the settings otherwise, so they needn't change with each move.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { inSight } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { PromoPlayerSettings } from '../shared/promo-player-settings.service';
import { type PromoPlayer, PromoPlayers } from '../shared/promo-players.service';
import { PromoVideoComponent } from '../shared/promo-video/promo-video.component';

/** A finger that moves less than this, in px, taps. */
const TAP = 8;

/** A promo video in a small window over the page, which a finger puts wherever it likes. It closes at the video's end. */
@Component({
  selector: 'video-promo-swiper',
  imports: [IonIcon, PromoVideoComponent, TranslatePipe],
  template: `
    <promo-video form="window" [user]="player().user" [loop]="false" [(playing)]="playing"
      [muted]="settings.current().mute" (mutedChange)="settings.change({ mute: $event })" (grow)="openFullScreen()" (ended)="panel.close()" />
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="panel.close()">
      <ion-icon [icon]="icon" aria-hidden="true" />
    </button>
  `,
  styleUrl: './video-promo-swiper.component.css',
  host: {
    '[inert]': '!inSight()',
    '[style.--x.px]': 'place().x',
    '[style.--y.px]': 'place().y',
    '(pointerdown)': 'touched.set($event)',
    '(pointermove)': 'handlePan($event)',
    '(pointerup)': 'letGo()',
    '(pointercancel)': 'letGo()',
  },
})
export class VideoPromoSwiperComponent {
  readonly player = input.required<PromoPlayer>();
  private readonly players = inject(PromoPlayers);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly panel = inject(Panel);
  protected readonly settings = inject(PromoPlayerSettings);
  protected readonly inSight = inSight();
  protected readonly icon = closeOutline;
  /**
   * True again for another player, even if the last one was paused.
   */
  protected readonly playing = linkedSignal({ source: this.player, computation: () => true });

  protected readonly touched = signal<PointerEvent | null>(null);
  private readonly dragged = signal<{ x: number; y: number } | null>(null);
  protected readonly place = computed(() => this.dragged() ?? { x: this.settings.current().posX, y: this.settings.current().posY });

  protected openFullScreen(): void {
    void this.players.changeForm(this.player());
  }

  /** The finger holds the window by its middle. */
  protected handlePan({ clientX, clientY, pointerId }: PointerEvent): void {
    const start = this.touched();
    // The distance counts only until the drag has begun, so the window can also be brought back to
    // where it was. From 100, 100 a move to 105, 105 is about 7.1 px and still a tap; one to 106,
    // 106 is about 8.5 px and drags.
    if (!start || (!this.dragged() && Math.hypot(clientX - start.clientX, clientY - start.clientY) < TAP)) return;
    // Captured only once it drags, as a captured pointer would take the click of a mere tap away
    // from the button. From then on moves arrive even when the finger is outside the window.
    if (!this.element.hasPointerCapture(pointerId)) this.element.setPointerCapture(pointerId);
    const { offsetWidth, offsetHeight } = this.element;
    this.dragged.set({ x: clientX - offsetWidth / 2, y: clientY - offsetHeight / 2 });
  }

  protected letGo(): void {
    // Cleared after a tap too, or a mouse that moves over the window without being pressed would
    // drag it.
    this.touched.set(null);
    if (!this.dragged()) return;
    // Where it has come to lie: the edges may have stopped it.
    const { offsetLeft: posX, offsetTop: posY } = this.element;
    // Once dragged is null, place reads these values again.
    this.settings.change({ posX, posY });
    this.dragged.set(null);
  }
}
