/*
 * Shows one piece of news as a page and, on opening, marks it as read and fetches the unread count
 * anew for the shared badge. The video's id is dug out of the news markup and handed to the
 * player, while the markup itself goes to its own component. The fullscreen signal is shared
 * between the player and the panel's closing rule, so that going back first leaves fullscreen.
 */
import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import type { FastNews } from '@contract/replies';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { MarkupComponent } from '../../ui/markup/markup.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { isVideoId, YoutubePlayerComponent } from '../../ui/youtube-player/youtube-player.component';
import { ApiNews } from '../../wallet/shared/api-news';

/** Scrolled this far, the header shows its edge. */
const EDGE_PX = 25;

/** One piece of news in full. */
@Component({
  selector: 'fast-message-panel',
  host: { 'class': 'rising', 'role': 'dialog', 'aria-label': 'DrovoNews' },
  imports: [MarkupComponent, PageHeaderComponent, YoutubePlayerComponent],
  template: `
    @let item = news().fast_message_object;
    <page-header title="DrovoNews" [class.edged]="edged()" (back)="panel.close()" />
    <article (scroll)="edged.set($any($event.target).scrollTop >= ${EDGE_PX})">
      <div class="narrow">
        <h2>{{ item.title }}</h2>
        <p class="soft">{{ item.subtitle }}</p>
        @if (video(); as id) {
          <youtube-player [video]="id" [vertical]="item.video_orientation === 'vertical'" [(fullscreen)]="fullscreen" />
        }
        <app-markup [content]="item.content" />
      </div>
    </article>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      background: var(--drovo-surface);
      transition-duration: 200ms;
    }
    page-header:not(.edged) {
      border-color: transparent;
    }
    h2,
    p {
      margin: 0 0 4px;
    }
    h2 {
      font-size: 24px;
    }
    p {
      margin-bottom: 16px;
      line-height: 1.45;
    }
    article {
      flex: 1;
      overflow: auto;
      padding: 16px 16px calc(24px + env(safe-area-inset-bottom));
    }
    youtube-player {
      margin-bottom: 20px;
    }
  `,
})
export class FastMessagePanelComponent implements OnInit {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiNews);
  protected readonly panel = inject(Panel);
  readonly news = input.required<FastNews>();
  protected readonly fullscreen = signal(false);
  protected readonly edged = signal(false);
  /**
   * With null the template leaves the player out and shows the text alone.
   */
  protected readonly video = computed(() => videoOf(this.news().fast_message_object));

  constructor() {
    // The video gets small first.
    this.panel.mayClose = () => {
      // Read before the next line resets it, since the answer must tell how things stood when
      // closing was asked for. In fullscreen the first attempt returns false and shrinks the
      // video; the next one returns true.
      const isSmall = !this.fullscreen();
      this.fullscreen.set(false);
      return isSmall;
    };
  }

  /**
   * Started here and not in the constructor, because a required input cannot be read before it is
   * bound.
   */
  ngOnInit(): void {
    // A failure leaves the badge as it was and the news readable, so it is not reported.
    this.read().catch(() => undefined);
  }

  private async read(): Promise<void> {
    // Has to be finished before the count is asked for, or the count would still include this
    // piece.
    await this.api.fastMessageReaded(this.news().id);
    this.user.fastMessageCounter.set(await this.api.fastMessageUnreadCounter());
  }
}

/** The text names its video in an element of its own. It is read from a document that is never shown. */
function videoOf({ youtube, content }: FastNews['fast_message_object']): string | null {
  if (!youtube) return null;
  // Both ids must match, one inside the other. If they don't, player is null and id is undefined.
  const player = new DOMParser().parseFromString(content, 'text/html').querySelector<HTMLElement>('#video-youtube-holder #video-player');
  const id = player?.dataset['url'];
  // The markup is not taken at its word: an id that isVideoId refuses counts as no video.
  return isVideoId(id) ? id : null;
}
