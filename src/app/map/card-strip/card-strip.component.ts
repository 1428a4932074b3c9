/*
 * Shows the given users as a row of cards, ten more at a time as the end comes near. A change in
 * who is shown resets that number, takes the focus and repeats the scrolling hint, while new data
 * for the same people leaves all three alone. Closing is only announced through an output; the
 * parent has to remove the strip.
 */
import { afterRenderEffect, Component, computed, DestroyRef, ElementRef, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { type CardHost, UserCardComponent } from '../../feed/shared/user-card/user-card.component';
import type { PromoListing } from '../../promo/shared/promo-players.service';
import { NearDirective } from '../../ui/near.directive';

const CHUNK = 10;
const HINT_MS = 300;

/** The cards of those whose pins were tapped, side by side. Hundreds can stand at one point: they come as one scrolls. */
@Component({
  selector: 'card-strip',
  imports: [IonIcon, NearDirective, TranslatePipe, UserCardComponent],
  template: `
    <button type="button" class="map-disc" [attr.aria-label]="'zamknij' | translate" (click)="closed.emit()">
      <ion-icon [icon]="icon" aria-hidden="true" />
    </button>
    <div class="cards" #cards>
      @for (user of shown(); track user.id) {
        <user-card [u]="user" [pageName]="pageName()" [listing]="listing" />
      }
      @if (shown().length < users().length) {
        <span (near)="count.set(count() + chunk)" [after]="count()"></span>
      }
    </div>
  `,
  styleUrl: './card-strip.component.css',
  host: { 'tabindex': '-1', '(keydown.escape)': '$event.stopPropagation(); closed.emit()' },
})
export class CardStripComponent {
  readonly users = input.required<readonly UserRecord[]>();
  readonly pageName = input.required<CardHost>();
  readonly closed = output();

  /**
   * Ids 3 and 7 give "3,7". An equal string doesn't notify, so a new array with the same ids in
   * the same order changes nothing downstream.
   */
  private readonly cards = viewChild.required<ElementRef<HTMLElement>>('cards');
  /** Another tap brings other people; what happens to those who are shown doesn't. */
  private readonly whose = computed(() => this.users().map(({ id }) => id).join());
  /**
   * Can be set like a signal, but falls back to ten when whose changes. With 25 users it goes 10,
   * 20, 30; the slice then ends at 25 and the marker at the end disappears.
   */
  protected readonly count = linkedSignal(() => (this.whose(), CHUNK));
  protected readonly shown = computed(() => this.users().slice(0, this.count()));
  protected readonly chunk = CHUNK;
  protected readonly listing: PromoListing = {
    users: this.users,
    // Someone beyond the cards shown so far gives index -1, for which center does nothing.
    show: id => this.center(this.shown().findIndex(user => user.id === id), 'instant'),
  };
  protected readonly icon = closeOutline;

  constructor() {
    const { nativeElement: strip } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Has to be read here, before the effect below moves the focus to the strip.
    const pin = document.activeElement;
    inject(DestroyRef).onDestroy(() => {
      // The focus goes back only when no other element holds it, so it isn't taken from where the
      // user has gone meanwhile.
      if (document.activeElement === document.body && pin instanceof HTMLElement) pin.focus({ preventScroll: true });
    });
    // The second card comes first for a moment: there are more.
    afterRenderEffect(onCleanup => {
      // Read only to run this again for other people.
      this.whose();
      strip.focus({ preventScroll: true });
      // With a single card there is no index 1, and this step is skipped.
      this.center(1, 'instant');
      const timer = setTimeout(() => this.center(0, 'smooth'), HINT_MS);
      // Without this, the hint for earlier people could still scroll the new cards, or run after
      // the strip is gone.
      onCleanup(() => clearTimeout(timer));
    });
  }

  /**
   * Scrolls by the distance between two middles. A card at 300 that is 200 wide has its middle at
   * 400; a row at 0 that is 360 wide has it at 180, so the row moves by 220. Both are measured in
   * the viewport, which already includes the present scroll position, hence scrollBy.
   */
  private center(index: number, behavior: ScrollBehavior): void {
    const { nativeElement: cards } = this.cards();
    const middle = (element: Element) => element.getBoundingClientRect().left + element.clientWidth / 2;
    const card = cards.querySelectorAll('user-card')[index];
    if (card) cards.scrollBy({ left: middle(card) - middle(cards), behavior });
  }
}
