import { Component, DestroyRef, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { notificationsOutline } from 'ionicons/icons';
import { Panel } from '../../../core/panels/panel';
import { UserProvider } from '../../../core/users/user-provider';

/** As long as its visit in the styles. */
const SHOWN_MS = 1_800;

/** A pill that drops in from above, shakes its bell and leaves again. */
@Component({
  selector: 'new-notification',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div class="card">
      <ion-icon [icon]="bell" aria-hidden="true" />
      {{ 'newNotificationInfo' | translate }}
      @if (counter()) {
        <span>{{ counter() }}</span>
      }
    </div>
  `,
  host: { role: 'status' },
  styles: `
    :host {
      position: absolute;
      inset: calc(10px + var(--ion-safe-area-top)) 0 auto;
      display: grid;
      justify-content: center;
      animation: visit 1800ms ease both;
    }
    .card {
      display: flex;
      align-items: center;
      gap: 8px;
      min-height: var(--drovo-touch);
      padding: 6px 16px;
      border-radius: var(--drovo-radius-pill);
      font-weight: 600;
    }
    ion-icon {
      font-size: 20px;
      color: var(--drovo-blue);
      animation: shake 500ms ease 500ms;
    }
    span {
      min-width: 20px;
      padding: 1px 6px;
      border-radius: var(--drovo-radius-pill);
      background: var(--drovo-no);
      color: var(--drovo-on-brand);
      font-size: 12px;
      text-align: center;
    }
    @keyframes visit {
      from,
      to {
        transform: translateY(-200%);
      }
      25%,
      72% {
        transform: none;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      :host {
        animation: none;
      }
    }
    @keyframes shake {
      25%,
      75% {
        transform: rotate(18deg);
      }
      50% {
        transform: rotate(-18deg);
      }
    }
  `,
})
export class NewNotificationComponent {
  protected readonly counter = inject(UserProvider).notificationCounter;
  protected readonly bell = notificationsOutline;

  constructor() {
    const panel = inject(Panel);
    const timer = setTimeout(() => panel.close(), SHOWN_MS);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
