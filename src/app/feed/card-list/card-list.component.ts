import { afterNextRender, afterRenderEffect, Component, DestroyRef, type ElementRef, inject, input, output, viewChild } from '@angular/core';
import { IonContent, IonRefresher, IonRefresherContent, IonSpinner, type RefresherCustomEvent } from '@ionic/angular';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { UserCardComponent } from '../shared/user-card/user-card.component';
import type { UserList } from '../user-list';

/** The next chunk is asked for when its place is this near, in px. */
const AHEAD = 1_400;

/** One list of the feed: its cards, and what stands in their place while there are none. */
@Component({
  selector: 'card-list',
  imports: [IonContent, IonRefresher, IonRefresherContent, IonSpinner, FailurePanelComponent, UserCardComponent],
  templateUrl: './card-list.component.html',
  styleUrl: './card-list.component.css',
})
export class CardListComponent {
  readonly list = input.required<UserList>();
  readonly more = output();
  readonly reload = output();
  readonly pulled = output<() => void>();
  /** Hears the scroll position in px. No output: that would make the page check itself at every frame. */
  readonly onScroll = input<(top: number) => void>();

  private readonly content = viewChild.required(IonContent);
  private readonly end = viewChild<ElementRef<HTMLElement>>('end');
  private scroller?: HTMLElement;

  constructor() {
    const destroyed = inject(DestroyRef);
    const asked = new IntersectionObserver(entries => {
      if (entries.some(entry => entry.isIntersecting)) this.more.emit();
    }, { rootMargin: `${AHEAD}px 0px` });
    destroyed.onDestroy(() => asked.disconnect());

    afterNextRender(async () => {
      const scroller = this.scroller = await this.content().getScrollElement();
      scroller.addEventListener('scroll', () => this.onScroll()?.(scroller.scrollTop), { passive: true });
    });
    afterRenderEffect(() => {
      this.list().users();
      const end = this.end()?.nativeElement;
      asked.disconnect();
      // Observed anew after each chunk, so that one that doesn't fill the page is followed by the next.
      if (end) asked.observe(end);
    });
  }

  scrollToTop(duration = 0): void {
    this.scroller?.scrollTo({ top: 0, behavior: duration ? 'smooth' : 'instant' });
  }

  get atTop(): boolean {
    return !this.scroller?.scrollTop;
  }

  protected refresh(event: RefresherCustomEvent): void {
    this.pulled.emit(() => void event.target.complete());
  }
}
