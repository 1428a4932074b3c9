import { Service } from '@angular/core';
import type { End } from '../../platform/listeners';

interface FeedPage {
  toTop(): void;
  reload(): Promise<void>;
  playPromoOf(id: number): Promise<void>;
}

/** What other rooms ask of the start feed. Where there is none, the next one begins at its top, with fresh cards. */
@Service()
export class Feed {
  private page: FeedPage | null = null;

  /** The page that answers from now on. */
  begin(page: FeedPage): End {
    this.page = page;
    return () => {
      if (this.page === page) this.page = null;
    };
  }

  toTop(): void {
    this.page?.toTop();
  }

  /** Both lists and the stories, from their top. */
  async reload(): Promise<void> {
    await this.page?.reload();
  }

  /** Puts somebody on top of the recommended list and plays their promo video among the others. */
  async playPromoOf(id: number): Promise<void> {
    await this.page?.playPromoOf(id);
  }
}
