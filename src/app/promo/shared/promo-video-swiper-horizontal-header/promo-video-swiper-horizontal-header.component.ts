import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleOutline, closeOutline, videocamOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { presenceFrame } from '../../../core/users/presence';
import { Contact } from '../../../profiles/shared/contact.service';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { PresenceLineComponent } from '../../../ui/presence-line/presence-line.component';

/** Over a video or story that fills the screen: whose it is, whether they are there, and the ways to them. */
@Component({
  selector: 'promo-video-swiper-horizontal-header',
  imports: [AvatarComponent, IonIcon, PresenceLineComponent, TranslatePipe],
  template: `
    <button type="button" class="person" [disabled]="myself()" (click)="openClientProfile.emit()">
      <app-avatar [picture]="user().path_thumbnail" [name]="user().nick ?? ''" [size]="44" [verified]="!!user().verified" />
      <span>
        <b dir="auto"><i class="presence-dot" [class]="frame()"></i>{{ user().nick }}</b>
        <presence-line [of]="user()" />
      </span>
    </button>
    <button type="button" class="media-disc" [disabled]="myself()" [attr.aria-label]="'czat' | translate" (click)="chat.emit()">
      <ion-icon [icon]="icons.chatbubbleOutline" aria-hidden="true" />
    </button>
    @if (callState(); as state) {
      <button type="button" class="media-disc call" [class]="state" [disabled]="myself()" [attr.aria-label]="'videoConnection' | translate" (click)="call()">
        <ion-icon [icon]="icons.videocamOutline" aria-hidden="true" />
      </button>
    }
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="closeVideo.emit()">
      <ion-icon [icon]="icons.closeOutline" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      position: absolute;
      z-index: 1;
      inset: 0 0 auto;
      display: flex;
      align-items: center;
      gap: 4px;
      padding: calc(8px + var(--ion-safe-area-top)) 8px 24px;
      background: linear-gradient(var(--drovo-media-shade), transparent);
      color: var(--drovo-on-media);
    }
    .person {
      display: flex;
      flex: 1;
      align-items: center;
      gap: 10px;
      min-width: 0;
      min-height: 48px;
      text-align: start;
    }
    .person > span {
      min-width: 0;
    }
    .person :is(b, presence-line) {
      display: block;
      overflow: hidden;
      text-align: var(--drovo-align);
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    presence-line {
      font-size: 14px;
      --drovo-text-soft: var(--drovo-on-media);
      --drovo-active-text: var(--drovo-on-media);
    }
    .call.ready {
      background: var(--drovo-blue);
    }
    .call.unavailable,
    .media-disc:disabled {
      opacity: 0.55;
    }
  `,
})
export class PromoVideoSwiperHorizontalHeaderComponent {
  private readonly contact = inject(Contact);

  readonly user = input.required<Partial<UserRecord>>();
  /** One's own: as others see it, but there is nobody to call. */
  readonly myself = input(false);
  readonly openClientProfile = output();
  readonly chat = output();
  readonly closeVideo = output();

  protected readonly frame = computed(() => presenceFrame(this.user()));
  protected readonly callState = computed(() => this.contact.callButton(this.user() as UserRecord));
  protected readonly icons = { chatbubbleOutline, closeOutline, videocamOutline };

  protected call(): void {
    void this.contact.call(this.user() as UserRecord);
  }
}
