/*
 * Splits its taps in two: news and chats are opened here through their services, while logo,
 * wallet and bell are only emitted for the page around it to act on. The counts come straight from
 * signals of the user provider, so the badges change without any call to this component. Whether
 * the current user is a Drovante decides if news and wallet are shown at all.
 */
import { Component, computed, inject, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleOutline, notificationsOutline, trophyOutline, walletOutline } from 'ionicons/icons';
import { Conversations } from '../../../chat/shared/conversations.service';
import { UserProvider } from '../../../core/users/user-provider';
import { CountBadgeComponent } from '../../../ui/count-badge/count-badge.component';
import { WideLogoComponent } from '../../../ui/wide-logo/wide-logo.component';
import { RankingAndEarnings } from '../../../wallet/shared/ranking-and-earnings.service';

/** The logo, and the ways to news, wallet, notifications and chats with what waits behind them. */
@Component({
  selector: 'app-shortcuts',
  imports: [CountBadgeComponent, IonIcon, TranslatePipe, WideLogoComponent],
  template: `
    <button type="button" class="logo" aria-label="Drovo" (click)="logo.emit()">
      <wide-logo alt="" />
      <img src="assets/brand/beta.svg" width="28" height="12" alt="" />
    </button>
    @if (!isDrovante()) {
      <button type="button" (click)="openNews()">
        <ion-icon [icon]="icons.trophyOutline" role="img" [attr.aria-label]="'DrovoNews' | translate" />
        <count-badge [count]="user.fastMessageCounter()" />
      </button>
      <button type="button" (click)="wallet.emit()">
        <ion-icon [icon]="icons.walletOutline" role="img" [attr.aria-label]="'portfel' | translate" />
      </button>
    }
    <button type="button" (click)="bell.emit()">
      <ion-icon [icon]="icons.notificationsOutline" role="img" [attr.aria-label]="'powiadomienia' | translate" />
      <count-badge [count]="user.notificationCounter()" />
    </button>
    <button type="button" (click)="openChatAll()">
      <ion-icon [icon]="icons.chatbubbleOutline" role="img" [attr.aria-label]="'czat' | translate" />
      <count-badge [count]="user.chatCounter()" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      height: 56px;
      padding-inline: 16px 8px;
    }
    button {
      position: relative;
    }
    button:not(.logo) {
      display: grid;
      place-items: center;
      width: 46px;
      height: 46px;
      border-radius: 50%;
    }
    button:active {
      background: var(--drovo-field);
    }
    ion-icon {
      font-size: 24px;
      --ionicon-stroke-width: 34px;
    }
    .logo {
      display: flex;
      align-items: center;
      gap: 6px;
      min-height: 44px;
      margin-inline-end: auto;
    }
    @media (width < 360px) {
      .logo > img {
        display: none;
      }
    }
  `,
})
export class AppShortcutsComponent {
  /**
   * Injected for its list of chats only; the number on the chat button is the provider's
   * chatCounter.
   */
  private readonly conversations = inject(Conversations);
  private readonly ranking = inject(RankingAndEarnings);
  /**
   * Protected and not private, because the template reads the three counters from it.
   */
  protected readonly user = inject(UserProvider);
  // What these do depends on the page.
  readonly logo = output();
  /**
   * Can only fire for users who are not a Drovante, since the button that emits it is not rendered
   * for others.
   */
  readonly wallet = output();
  readonly bell = output();
  /**
   * A missing flag counts as false, so news and wallet show until the user record says
   * is_drovante. Being computed, it adds or removes both buttons when the current user changes.
   */
  protected readonly isDrovante = computed(() => this.user.currentUser().is_drovante ?? false);
  /**
   * A template reaches only members of its class, so the imported icons are gathered here under
   * their own names.
   */
  protected readonly icons = { chatbubbleOutline, notificationsOutline, trophyOutline, walletOutline };

  protected openNews(): void {
    // The click does not wait for the news to open. The badge is not touched here either: it
    // changes when fastMessageCounter does.
    void this.ranking.openNews();
  }

  protected openChatAll(): void {
    // Not awaited either, and nothing is emitted, so the surrounding page is not told that the
    // chats were opened.
    void this.conversations.openList();
  }
}
