import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserProvider } from '../../../core/users/user-provider';
import { BottomSheet } from '../bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../status-choices';

/** What the signed-in Drovante has chosen to be. A tap changes it. */
@Component({
  selector: 'own-status',
  imports: [TranslatePipe],
  template: `
    @if (status(); as shown) {
      <button type="button" [class]="shown.status" (click)="sheet.chooseStatus()"><i></i>{{ shown.text | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      --colour: var(--drovo-text);
      display: flex;
      align-items: center;
      gap: 8px;
      min-height: var(--drovo-touch);
      padding-inline: 16px;
      border: 1.5px solid var(--colour);
      border-radius: var(--drovo-radius-pill);
    }
    i {
      width: 10px;
      height: 10px;
      border-radius: 50%;
      background: var(--colour);
    }
    .free {
      --colour: var(--drovo-active);
    }
    .taken {
      --colour: var(--drovo-busy);
    }
    .ghost {
      --colour: var(--drovo-text-soft);
    }
  `,
})
export class OwnStatusComponent {
  private readonly user = inject(UserProvider).currentUser;
  protected readonly sheet = inject(BottomSheet);
  protected readonly status = computed(() => {
    const { status, status_title } = this.user();
    // Nobody else is reached during a call.
    if (status_title === 'taken') return { status: 'taken', text: 'nieaktywny' };
    return STATUS_CHOICES.find(choice => choice.status === status);
  });
}
