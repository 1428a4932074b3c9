import { Component, inject, signal } from '@angular/core';
import { IonButton, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { PagedList } from '../../../core/paged-list';
import { ApiUserBlocked } from '../../../core/requests/api-user-blocked';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { ListEndComponent } from '../../../ui/list-end/list-end.component';
import { Blocking } from '../blocking.service';

/** Whom the signed-in user has blocked, and the way back. */
@Component({
  selector: 'blocked-list-simple',
  imports: [AvatarComponent, FailurePanelComponent, IonButton, IonSkeletonText, ListEndComponent, TranslatePipe],
  template: `
    @for (user of blocked.items(); track user.id) {
      <div class="row">
        <app-avatar [picture]="user.path_thumbnail" [name]="user.nick" [size]="48" />
        <span dir="auto">{{ user.nick }}</span>
        <ion-button size="small" fill="outline" color="danger" [disabled]="unblocking() === user.id" (click)="removeBlockedUser(user)">
          {{ 'odblokuj' | translate }}
        </ion-button>
      </div>
    } @empty {
      @if (blocked.items()) {
        <p>{{ 'brakZablokowanychUzytkownikow' | translate }}</p>
      } @else if (!blocked.failed()) {
        @for (width of [50, 35, 45]; track width) {
          <div class="row">
            <ion-skeleton-text animated style="width: 48px; height: 48px; border-radius: 50%" />
            <ion-skeleton-text animated [style.width.%]="width" />
          </div>
        }
      }
    }
    @if (blocked.failed()) {
      <app-failure-panel (retry)="blocked.more()" />
    } @else if (blocked.items()?.length && !blocked.ended()) {
      <app-list-end [page]="blocked.page()" (reached)="blocked.more()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .row {
      display: flex;
      align-items: center;
      gap: 14px;
      min-height: 68px;
      border-bottom: 1px solid var(--drovo-line);
    }
    span {
      flex: 1;
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
      font-weight: 600;
    }
    ion-button {
      flex: none;
    }
    p {
      padding: 48px 24px;
      text-align: center;
      color: var(--drovo-text-soft);
    }
  `,
})
export class BlockedListSimpleComponent {
  private readonly api = inject(ApiUserBlocked);
  private readonly blocking = inject(Blocking);
  protected readonly blocked = new PagedList(async page => (await this.api.getBlockedUsersPaginated(page)).blocked);
  protected readonly unblocking = signal<number | null>(null);

  constructor() {
    void this.blocked.restart();
  }

  protected async removeBlockedUser(user: UserRecord): Promise<void> {
    this.unblocking.set(user.id);
    if (await this.blocking.unblock(user)) await this.blocked.restart();
    this.unblocking.set(null);
  }
}
