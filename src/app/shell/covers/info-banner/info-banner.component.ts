import { Component, effect, inject, input } from '@angular/core';
import type { PushPayload } from '@contract/records';
import { Panel } from '../../../core/panels/panel';
import { NoticeRoutes } from '../../../notifications/shared/notice-routes.service';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';

const SHOWN_MS = 3_000;

/** A push that came while the app is in front. A tap opens what it is about. */
@Component({
  selector: 'info-banner',
  imports: [AvatarComponent],
  template: `
    <button type="button" class="card" (click)="openInfoBanner()">
      @if (push().image; as image) {
        <app-avatar [picture]="image" [name]="push().title ?? ''" />
      } @else {
        <img src="favicon.svg" width="44" height="44" alt="" />
      }
      <span>
        <strong dir="auto">{{ push().title }}</strong>
        <span dir="auto">{{ push().message || push().body }}</span>
      </span>
    </button>
  `,
  host: { role: 'status' },
  styles: `
    button {
      position: absolute;
      inset: calc(8px + var(--ion-safe-area-top)) 0 auto;
      display: flex;
      align-items: center;
      gap: 12px;
      width: min(95%, var(--drovo-content-width));
      margin-inline: auto;
      padding: 10px 12px;
      color: var(--drovo-text);
      text-align: start;
      pointer-events: auto;
      animation: drop 300ms ease;
    }
    img {
      flex: none;
      border-radius: 50%;
    }
    button > span {
      display: grid;
      min-width: 0;
    }
    strong,
    span span {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    span span {
      color: var(--drovo-text-soft);
    }
    @keyframes drop {
      from {
        transform: translateY(-150%);
      }
    }
  `,
})
export class InfoBannerComponent {
  private readonly routes = inject(NoticeRoutes);
  private readonly panel = inject(Panel);
  readonly push = input.required<PushPayload>();

  constructor() {
    effect(onCleanup => {
      // A later push takes the place of this one and has its own time.
      this.push();
      const timer = setTimeout(() => this.panel.close(), SHOWN_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  protected openInfoBanner(): void {
    this.panel.close();
    void this.routes.follow(this.push().additionalData?.extras ?? {});
  }
}
