import { Component, DestroyRef, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EventBus } from '../../core/events/event-bus';
import { UserProvider } from '../../core/users/user-provider';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';

/** Reminds a Drovante who is inactive that nobody can call them; a tap offers the choice of status. */
@Component({
  selector: 'status-alert',
  imports: [TranslatePipe],
  template: `
    @if (shown()) {
      <button type="button" id="statusAlert" animate.enter="enter" animate.leave="leave" [style.--tab.px]="tab()"
        [innerHTML]="'statusAlert' | translate" (click)="openChangeStatus()"></button>
    }
  `,
  styles: `
    button {
      position: absolute;
      inset-block-end: calc(var(--under-tabs, 0px) + 14px);
      inset-inline-end: max(12px, calc(var(--tab) - 60px));
      z-index: 12;
      max-width: min(80%, 340px);
      padding: 14px 18px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-surface);
      box-shadow: var(--drovo-shadow);
      color: var(--drovo-text);
      font-size: 16px;
      line-height: 1.4;
      text-align: start;
    }
    /* Points at the own tab, where the status is. */
    button::after {
      content: '';
      position: absolute;
      inset-block-end: -7px;
      inset-inline-end: min(calc(var(--tab) - 20px), 52px);
      width: 16px;
      height: 16px;
      border-radius: 3px;
      background: inherit;
      rotate: 45deg;
    }
    button ::ng-deep .txt-black {
      font-weight: 700;
    }
    button ::ng-deep .txt-green {
      color: var(--drovo-active-text);
      font-weight: 700;
    }
    .enter {
      animation: fade 300ms;
    }
    .leave {
      animation: fade 300ms reverse forwards;
    }
    @keyframes fade {
      from {
        opacity: 0;
        translate: 0 12px;
      }
    }
  `,
})
export class StatusAlertComponent {
  private readonly user = inject(UserProvider).currentUser;
  private readonly bus = inject(EventBus);
  private readonly sheet = inject(BottomSheet);

  protected readonly shown = signal(false);
  /** From the end of the page to the middle of the own tab, in px. */
  protected readonly tab = signal(0);
  private dismissed = false;

  constructor() {
    inject(DestroyRef).onDestroy(this.bus.subscribe('my-account:status', status => {
      if (status !== 'offline' && status !== 'ghost') this.shown.set(false);
    }));
  }

  /** Once it was tapped or scrolled away, it stays away. */
  remind(): void {
    const status = this.user().status_title;
    if (this.dismissed || (status !== 'offline' && status !== 'ghost')) return;
    const tabs = [...document.querySelectorAll('ion-tab-button')].map(tab => tab.getBoundingClientRect()).filter(({ width }) => width);
    const own = tabs.at(-1);
    if (own) this.tab.set(Math.min(own.left + own.width / 2, innerWidth - own.left - own.width / 2));
    this.shown.set(true);
  }

  dismiss(): void {
    if (!this.shown()) return;
    this.dismissed = true;
    this.shown.set(false);
  }

  protected openChangeStatus(): void {
    void this.sheet.chooseStatus();
    this.dismiss();
  }
}
