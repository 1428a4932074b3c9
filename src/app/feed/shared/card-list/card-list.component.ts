import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonContent, IonRefresher, IonRefresherContent, IonSpinner, type RefresherCustomEvent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Network } from '../../../platform/network';
import type { PromoListing } from '../../../promo/shared/promo-players.service';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../../ui/near.directive';
import { type CardHost, UserCardComponent } from '../user-card/user-card.component';
import type { UserList } from '../user-list';

/** A list of user cards, and what stands in their place while there are none. */
@Component({
  selector: 'card-list',
  imports: [IonContent, IonRefresher, IonRefresherContent, IonSpinner, FailurePanelComponent, NearDirective, TranslatePipe, UserCardComponent],
  templateUrl: './card-list.component.html',
  styleUrl: './card-list.component.css',
})
export class CardListComponent {
  readonly list = input.required<UserList>();
  readonly pageName = input<CardHost>('StartPage');
  readonly more = output();
  readonly reload = output();
  readonly pulled = output<() => void>();
  /** Hears the scroll position in px. No output: that would make the page check itself at every frame. */
  readonly onScroll = input<(top: number) => void>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly listing: PromoListing = {
    users: computed(() => this.list().users()),
    more: () => this.more.emit(),
    show: id => this.element.querySelector(`#user-profile-${id}`)?.scrollIntoView(),
  };

  private readonly content = viewChild.required(IonContent);
  /** The next chunk is asked for when its place is this near, in px. */
  protected readonly ahead = 1_400;
  private scroller?: HTMLElement;

  constructor() {
    inject(DestroyRef).onDestroy(inject(Network).onConnect(() => this.list().moreFailed() && this.more.emit()));
    afterNextRender(async () => {
      const scroller = this.scroller = await this.content().getScrollElement();
      scroller.addEventListener('scroll', () => this.onScroll()?.(scroller.scrollTop), { passive: true });
    });
  }

  scrollToTop(duration = 0): void {
    const { scroller } = this;
    if (!scroller) return;
    if (scroller.clientHeight) return scroller.scrollTo({ top: 0, behavior: duration ? 'smooth' : 'instant' });
    // What isn't shown can't scroll: as soon as it is.
    const size = new ResizeObserver(() => {
      if (!scroller.clientHeight) return;
      size.disconnect();
      scroller.scrollTop = 0;
    });
    size.observe(scroller);
  }

  get atTop(): boolean {
    return !this.scroller?.scrollTop;
  }

  protected refresh(event: RefresherCustomEvent): void {
    this.pulled.emit(() => void event.target.complete());
  }
}
