import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { sendOutline, settingsOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { FastReplies } from '../shared/fast-replies.service';

/** The ready-made replies, one of which it answers, and the way to change them. */
@Component({
  selector: 'popover-fast-reply',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (text of texts(); track $index) {
      <button type="button" class="card" (click)="panel.close(text)">
        <span dir="auto">{{ text }}</span>
        <ion-icon [icon]="icons.sendOutline" aria-hidden="true" flip-rtl />
      </button>
    }
    <button type="button" class="card" (click)="openEdit()">
      <ion-icon [icon]="icons.settingsOutline" aria-hidden="true" /> {{ 'edytuj' | translate }}
    </button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: end;
      gap: 8px;
      padding: 8px;
    }
    button {
      display: flex;
      align-items: center;
      gap: 12px;
      min-height: var(--drovo-touch);
      padding: 8px 16px;
      border-radius: var(--drovo-radius-sheet);
      overflow-wrap: anywhere;
      text-align: start;
    }
    ion-icon {
      flex: none;
      color: var(--drovo-link);
      font-size: 20px;
    }
  `,
})
export class PopoverFastReplyComponent {
  protected readonly panel = inject(Panel<string>);
  private readonly replies = inject(FastReplies);
  /** Until they have come, there is only the way to change them. */
  protected readonly texts = computed(() => {
    const texts = this.replies.texts.hasValue() ? this.replies.texts.value() : null;
    return ([1, 2, 3, 4, 5] as const).flatMap(number => texts?.[`content${number}`]?.trim() || []);
  });
  protected readonly icons = { sendOutline, settingsOutline };

  protected openEdit(): void {
    this.panel.close();
    void this.replies.edit();
  }
}
