import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DurationPipe } from '../../core/language/duration.pipe';
import { isActiveNow, isThere, type Present, presenceFrame, seenAgo } from '../../core/users/presence';

/** Who is there and since when: "Active now", "Last seen: 5 min"; of those who are away it says nothing, unless in words. */
@Component({
  selector: 'presence-line',
  imports: [DurationPipe, TranslatePipe],
  template: `
    @if (inWords()) {
      <b>{{ word() | translate }}</b>
      @if (isNow()) { {{ 'teraz' | translate }} }
    } @else if (isNow()) {
      {{ 'aktywnyTeraz' | translate }}
    }
    @if (lastSeen(); as seen) {
      &ngsp;<small>{{ 'ostatnioOnline' | translate }}: {{ seen.value | duration: seen.unit }}</small>
    }
  `,
  host: { '[class]': 'frame()', '[class.in-words]': 'inWords()', '[class.now]': 'isNow()' },
  styles: `
    :host {
      color: var(--drovo-text-soft);
    }
    :host(.now),
    :host(.in-words.free) {
      color: var(--drovo-active-text);
    }
    :host(.in-words.taken) {
      color: var(--drovo-busy);
    }
    :host(.in-words.now) b {
      text-transform: uppercase;
    }
    small {
      color: var(--drovo-text-soft);
      font-size: inherit;
    }
  `,
})
export class PresenceLineComponent {
  readonly of = input.required<Present>();
  /** Begins with the presence itself: "Active", "Inactive". */
  readonly inWords = input(false);
  /** Says "last seen" only of who isn't there although they mean to be. */
  readonly ofCard = input(false);

  protected readonly frame = computed(() => presenceFrame(this.of()));
  protected readonly word = computed(() => this.of().status_title === 'ghost' ? 'offline' : this.of().status_title ?? 'offline');
  protected readonly isNow = computed(() => isActiveNow(this.of()));
  protected readonly lastSeen = computed(() => {
    const { status, status_title, active_now, last_login_at } = this.of();
    const isAway = !this.isNow() && (this.ofCard() ? !active_now && isThere(status) : isThere(status_title));
    return isAway && last_login_at?.value != null ? seenAgo(last_login_at) : null;
  });
}
