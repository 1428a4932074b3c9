/*
 * Shows one wallet entry as a list row. `view` is worked out by `entryView` from the entry and the
 * current user, and `details` and `kind` follow from the same input, so a new entry or user
 * updates them all. A tap takes its own way and looks for the other side in the raw entry.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { locationOutline, videocamOutline } from 'ionicons/icons';
import type { WalletEntry } from '@contract/records';
import { UserProvider } from '../../core/users/user-provider';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { entryView } from './entry-view';

/** A line of the wallet's history. A tap on the picture opens the other side's profile. */
@Component({
  selector: 'transaction-row',
  imports: [AmountPipe, AvatarComponent, IonIcon, TranslatePipe],
  templateUrl: './transaction-row.component.html',
  styleUrl: './transaction-row.component.css',
  host: { class: 'list-row', role: 'listitem' },
})
export class TransactionRowComponent {
  private readonly card = inject(ProfileCard);
  private readonly me = inject(UserProvider).currentUser;
  readonly entry = input.required<WalletEntry>();
  /** Leaves out what is nothing. */
  readonly short = input(false);
  protected readonly view = computed(() => entryView(this.entry(), this.me().id));
  /**
   * Only details are left out when `short` is set: a tip of 0 goes, the main sum stays even at 0.
   */
  protected readonly details = computed(() => this.view().details.filter(({ dollars }) => dollars || !this.short()));
  /**
   * The `!` only quiets the type check: a missing or other type finds nothing in the table and
   * ends as null.
   */
  protected readonly kind = computed(() =>
    ({ 'payment-video': videocamOutline, 'payment-location': locationOutline })[this.entry().connection_type!] ?? null);

  protected clientView(): void {
    const { user, sender, cash_receiver, cash_sender } = this.entry();
    // A top-up has the user on both sides, so nobody is found and the tap does nothing.
    const other = [user, sender, cash_receiver, cash_sender].find(party => party && party.id !== this.me().id);
    if (other) void this.card.open(other.id);
  }
}
