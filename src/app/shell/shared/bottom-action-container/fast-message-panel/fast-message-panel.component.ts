/*
 * Shows a news item under a header that stays in place, and marks the item as read as soon as it
 * opens. The video is not a field of the item: its id is dug out of the HTML content, and the
 * player is rendered only if a valid one is found. Fullscreen is shared with the parent through a
 * model and announced on the event bus as well.
 */
import { Component, computed, inject, input, model, type OnInit, output, signal } from '@angular/core';
import type { FastNews } from '@contract/replies';
import { EventBus } from '../../../../core/event-bus';
import { UserProvider } from '../../../../core/user-provider';
import { MarkupComponent } from '../../../../ui/markup/markup.component';
import { isVideoId, YoutubePlayerComponent } from '../../../../ui/youtube-player/youtube-player.component';
import { SheetHeaderComponent } from '../sheet-header/sheet-header.component';

/** Scrolled this far, the header shows its edge. */
const EDGE_PX = 25;

/** One piece of news in full. */
@Component({
  selector: 'fast-message-panel',
  imports: [MarkupComponent, SheetHeaderComponent, YoutubePlayerComponent],
  template: `
    @let item = news().fast_message_object;
    <header [class.edged]="edged()">
      <sheet-header title="DrovoNews" (back)="done.emit()" />
      <h1>{{ item.title }}</h1>
      <p class="soft">{{ item.subtitle }}</p>
    </header>
    <article (scroll)="edged.set($any($event.target).scrollTop >= ${EDGE_PX})">
      <div class="narrow">
        @if (video(); as id) {
          <youtube-player [video]="id" [vertical]="item.video_orientation === 'vertical'" [fullscreen]="fullscreen()"
            (fullscreenChange)="switchFullscreen($event)" />
        }
        <app-markup [content]="item.content" />
      </div>
    </article>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      padding-top: env(safe-area-inset-top);
    }
    header {
      padding: 8px 16px 12px;
      border-bottom: 1px solid transparent;
    }
    .edged {
      border-color: var(--drovo-line);
    }
    h1,
    header p {
      margin: 4px 8px 0;
      font-size: 22px;
    }
    header p {
      font-size: 15px;
    }
    article {
      flex: 1;
      overflow: auto;
      padding: 16px 24px calc(24px + env(safe-area-inset-bottom));
    }
    youtube-player {
      margin-bottom: 20px;
    }
  `,
})
export class FastMessagePanelComponent implements OnInit {
  private readonly user = inject(UserProvider);
  private readonly bus = inject(EventBus);
  readonly news = input.required<FastNews>();
  /**
   * Two-way, so the parent can set it too. Such a change reaches the player but is not published;
   * only switchFullscreen does that.
   */
  readonly fullscreen = model(false);
  readonly done = output();
  /**
   * True from 25 pixels on: a scrollTop of 24 leaves the border transparent, 25 colours it. The
   * border is there in both cases, so the header keeps its height.
   */
  protected readonly edged = signal(false);
  protected readonly video = computed(() => videoOf(this.news().fast_message_object));

  ngOnInit(): void {
    // Required inputs are not set yet in the constructor, so this has to wait for ngOnInit. It
    // runs once, and a later change of `news` marks nothing. A failure is swallowed, as the text
    // can be read regardless.
    this.read().catch(() => undefined);
  }

  private async read(): Promise<void> {
    await this.user.fastMessageReaded(this.news().id);
    // Counted only after the item is marked, or it would still be among the unread ones. If
    // marking fails, the counter keeps its old value.
    this.user.fastMessageCounter.set(await this.user.fastMessageUnreadCounter());
  }

  protected switchFullscreen(on: boolean): void {
    this.fullscreen.set(on);
    this.bus.publish('yt-fullpage', on);
  }
}

/** The text names its video in an element of its own. It is read from a document that is never shown. */
function videoOf({ youtube, content }: FastNews['fast_message_object']): string | null {
  // Without this flag the content is not parsed at all, even if it holds a player element.
  if (!youtube) return null;
  // Scripts in a document from DOMParser do not run. Both ids must match, the player inside the
  // holder.
  const player = new DOMParser().parseFromString(content, 'text/html').querySelector<HTMLElement>('#video-youtube-holder #video-player');
  const id = player?.dataset['url'];
  // A missing element gives undefined here and fails the check like any malformed id. Null then
  // leaves out the player, while the text is still shown.
  return isVideoId(id) ? id : null;
}
