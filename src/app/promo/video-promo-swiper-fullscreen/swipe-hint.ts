import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { KeyValueStore } from '../../core/storage/key-value-store';

const WAIT_MS = 2_000;

/** Shows a newcomer that there is more: the first time the next video, the second time the profile aside. */
@Injectable()
export class SwipeHint {
  private readonly storage = inject(KeyValueStore);
  private timer?: ReturnType<typeof setTimeout>;
  readonly shown = signal<'next-video' | 'profile-aside' | null>(null);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.forgo());
    this.timer = setTimeout(async () => {
      const { timer } = this;
      const known = await this.storage.get('promo_animation');
      if (known !== 'second' && timer === this.timer) this.shown.set(known ? 'profile-aside' : 'next-video');
    }, WAIT_MS);
  }

  /** Who has found out needs none this time. */
  forgo(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.shown.set(null);
  }

  end(): void {
    void this.storage.set('promo_animation', this.shown() === 'next-video' ? 'first' : 'second');
    this.shown.set(null);
  }
}
