import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, heart, heartOutline } from 'ionicons/icons';
import { Following } from '../../../../feed/shared/following.service';
import { AmountPipe } from '../../../../ui/amount.pipe';
import { NickTextComponent } from '../../../../ui/nick-text/nick-text.component';
import { AmountChoiceComponent } from '../../../../wallet/shared/amount-choice/amount-choice.component';
import { ClientConnection } from '../../paid-connection/client-connection';
import { CallSummaryComponent, type SummaryRow } from '../call-summary/call-summary.component';
import { StarRowComponent } from '../star-row/star-row.component';

/** The client thanks the Drovante: stars, a tip, and a heart to find them again. */
@Component({
  selector: 'client-summary',
  imports: [AmountChoiceComponent, AmountPipe, CallSummaryComponent, IonIcon, IonSkeletonText, NickTextComponent, StarRowComponent, TranslatePipe],
  templateUrl: './client-summary.component.html',
  styleUrl: './client-summary.component.css',
})
export class ClientSummaryComponent {
  protected readonly connection = inject(ClientConnection);
  private readonly following = inject(Following);
  protected readonly icons = { close: closeOutline, heart, heartOutline };
  protected readonly presets = [1, 3, 5];
  /** Followed from here. Who was followed before needs no heart. */
  protected readonly isMyFavourite = signal(false);

  protected readonly rows = computed((): SummaryRow[] => {
    const transaction = this.connection.transaction();
    const missing = this.connection.isBooking() ? null : '-';
    return [
      { label: 'czas', value: transaction?.connection_time || missing },
      { label: 'wydales', value: transaction ? `$ ${new AmountPipe().transform(transaction.value)}` : missing },
    ];
  });
  protected readonly action = computed(() => this.connection.starsValue() || this.connection.chosenTip() ? 'wyslij' : 'zamknij');

  protected async addToFavourites(): Promise<void> {
    this.isMyFavourite.set(await this.following.follow(this.connection.peer()!));
  }
}
