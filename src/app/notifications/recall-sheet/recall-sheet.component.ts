/*
 * Backs the sheet for one past connection. The entry gives the reader's view of it, and for
 * outgoing connections two resources then fetch the peer's profile and, if it was paid, a fresh
 * copy of the record. Both feed writable signals, so later changes such as a tip or a user update
 * can be laid over what was loaded. Chosen stars stay in the sheet until it is destroyed and are
 * sent then. Changes to the record are announced as "connections:changed".
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cashOutline, chatbubbleOutline, chevronForward, heart, heartOutline } from 'ionicons/icons';
import { inCents, LEAST_RATED_CENTS } from '@contract/words';
import { ApiRating } from '../../calls/shared/api-rating';
import { StarRowComponent } from '../../calls/shared/summary/star-row/star-row.component';
import { AppDatabase } from '../../core/database/app-database';
import type { ConnectionEntry } from '../../core/database/connection-history';
import { EventBus } from '../../core/events/event-bus';
import { Panel } from '../../core/panels/panel';
import { ApiProfile } from '../../core/requests/api-profile';
import { isNobody } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { Following } from '../../feed/shared/following.service';
import { onUserChange } from '../../feed/shared/user-changes';
import { ConnectionButtonComponent } from '../../profiles/shared/connection-button/connection-button.component';
import { Contact } from '../../profiles/shared/contact.service';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { PresenceLineComponent } from '../../ui/presence-line/presence-line.component';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { Toasts } from '../../ui/toasts';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { connectionView } from '../connection-row/connection-view';

/** What can be done about a past connection: rate it, leave a tip, call again, write. Stars are sent when it closes. */
@Component({
  selector: 'recall-sheet',
  imports: [
    AmountPipe, AvatarComponent, ConnectionButtonComponent, FailurePanelComponent, IonButton, IonIcon, NickTextComponent, PresenceLineComponent,
    SheetComponent, StarRowComponent, TranslatePipe,
  ],
  templateUrl: './recall-sheet.component.html',
  styleUrl: './recall-sheet.component.css',
})
export class RecallSheetComponent {
  private readonly panel = inject(Panel);
  private readonly own = inject(UserProvider);
  private readonly profiles = inject(ApiProfile);
  private readonly database = inject(AppDatabase);
  private readonly ratings = inject(ApiRating);
  protected readonly contact = inject(Contact);
  protected readonly following = inject(Following);
  private readonly card = inject(ProfileCard);
  private readonly money = inject(MoneyPanels);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);

  readonly entry = input.required<ConnectionEntry>();
  protected readonly view = computed(() => connectionView(this.entry(), this.own.currentUser().id));

  /** Whoever was asked sees no more of the other one than name and picture. */
  protected readonly loaded = resource({
    // While this is undefined the loader does not run, so for incoming connections user stays
    // null.
    params: () => this.view().isOutgoing ? this.view().peer.id : undefined,
    loader: ({ params: id }) => this.profiles.getProfileByUserIdExposeByFinder(id).then(({ user }) => user),
  });
  /**
   * Tells a peer who no longer exists from any other failure to load.
   */
  protected readonly isGone = computed(() => isNobody(this.loaded.error()));
  /**
   * hasValue is asked first because value() throws when a resource has failed. The signal is
   * linked and not computed so that the subscription in the constructor can write to it.
   */
  protected readonly user = linkedSignal(() => this.loaded.hasValue() ? this.loaded.value() : null);
  /**
   * Null while the profile is loading and for anyone who is not is_drovante.
   */
  protected readonly button = computed(() => {
    const user = this.user();
    return user?.is_drovante ? this.contact.callButton(user) : null;
  });

  /** Another device may have rated it since the history was fetched. */
  private readonly fresh = resource({
    // Only an outgoing connection with a transaction is read again, as there is no rating to look
    // for in the others.
    params: () => this.view().isOutgoing && this.entry().transaction_history ? this.entry() : undefined,
    loader: ({ params: entry }) => this.database.connections.reread(entry),
  });
  /**
   * The fresh transaction wins; until it is here, or if rereading fails, the entry's own is used.
   * It can be written to so that a new tip shows at once.
   */
  protected readonly paid = linkedSignal(() =>
    (this.fresh.hasValue() ? this.fresh.value() : null)?.transaction_history ?? this.entry().transaction_history);
  /**
   * 0 means that no star has been chosen, and then nothing is sent.
   */
  protected readonly rating = signal(0);
  /**
   * Compared in cents, the unit of the limit.
   */
  protected readonly canRate = computed(() => inCents(this.paid()?.value) >= LEAST_RATED_CENTS);

  /** From here. Who was followed before needs no heart. */
  protected readonly isFollowed = signal(false);
  protected readonly icons = { cashOutline, chatbubbleOutline, chevronForward, heart, heartOutline };

  constructor() {
    const destroyed = inject(DestroyRef);
    // onUserChange returns what ends the subscription, and that is handed on to onDestroy. Changes
    // to other users leave the signal as it is.
    destroyed.onDestroy(onUserChange(this.bus, (id, change) => this.user.update(user => user?.id === id ? change(user) : user)));
    destroyed.onDestroy(() => void this.sendRating());
  }

  private async sendRating(): Promise<void> {
    // Taken together at the start, since the work goes on after the component is destroyed and the
    // later steps need the same values.
    const [paid, stars, { _id }] = [this.paid(), this.rating(), this.entry()];
    // Stops if nothing was paid, if a rating exists already or if no star was chosen, so a
    // connection rated on another device is not rated again once the fresh copy is here.
    if (!paid || paid.rating || !stars) return;
    try {
      await this.ratings.sendRating(this.view().peer.id, stars, paid.id);
      // Comes after the backend has accepted the stars, so a refused rating is not kept on the
      // device. The event comes last, so that whoever reads the history on hearing it finds the
      // rating there.
      await this.database.connections.updateTransactionHistoryRating(paid.id, stars, _id);
      this.bus.publish('connections:changed');
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  protected async openTipBox(transaction: number): Promise<void> {
    // Needs the loaded profile, so it must not be called while user is null.
    const tip = await this.money.leaveTip(this.user()!, transaction, this.entry()._id);
    // Without a tip nothing has changed, so nothing is announced.
    if (!tip) return;
    this.paid.update(paid => paid && { ...paid, tip });
    this.bus.publish('connections:changed');
  }

  protected async addToFavourites(): Promise<void> {
    // The heart follows the answer from follow and not the tap. Here too the profile must be
    // loaded.
    this.isFollowed.set(await this.following.follow(this.user()!));
  }

  protected openProfile(): void {
    void this.card.open(this.view().peer.id);
  }

  protected openChat(): void {
    // Passes the whole profile if it is loaded and just the id otherwise, so writing need not wait
    // for it. The sheet closes without waiting either.
    void this.contact.write(this.user() ?? this.view().peer.id);
    this.panel.close();
  }
}
