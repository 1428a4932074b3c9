import { Component, inject, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { ApiUserBlocked } from '../../../core/requests/api-user-blocked';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { NearDirective } from '../../../ui/near.directive';
import { PagedRows } from '../../../ui/paged-rows';
import { Blocking } from '../blocking.service';

/** Whom the signed-in user has blocked, and the way back. Its host gives it a height. */
@Component({
  selector: 'blocked-list-simple',
  imports: [AvatarComponent, FailurePanelComponent, IonButton, IonSpinner, NearDirective, TranslatePipe],
  template: `
    <ul>
      @for (user of blocked.rows(); track user.id) {
        <li>
          <app-avatar [picture]="user.path_thumbnail" [name]="user.nick" />
          <span>{{ user.nick }}</span>
          <ion-button fill="outline" color="danger" [disabled]="unblocking() === user.id" (click)="removeBlockedUser(user)">
            {{ 'odblokuj' | translate }}
          </ion-button>
        </li>
      }
    </ul>
    @switch (blocked.state()) {
      @case ('complete') {
        @if (!blocked.rows().length) {
          <p class="soft">{{ 'brakZablokowanychUzytkownikow' | translate }}</p>
        }
      }
      @case ('failed') { <app-failure-panel (retry)="blocked.load()" /> }
      @default {
        <p (near)="blocked.next()" [after]="blocked.state()"><ion-spinner name="crescent" /></p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      overflow-y: auto;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: 14px;
      min-height: 68px;
      padding-inline: 16px;
    }
    li + li {
      border-top: 1px solid var(--drovo-line);
    }
    span {
      flex: 1;
      min-width: 0;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
      font-weight: 600;
    }
    p {
      margin: 0;
      padding: 24px;
      text-align: center;
    }
  `,
})
export class BlockedListSimpleComponent {
  private readonly api = inject(ApiUserBlocked);
  private readonly blocking = inject(Blocking);
  protected readonly blocked = new PagedRows(page => this.api.getBlockedUsersPaginated(page).then(reply => reply.blocked));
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
