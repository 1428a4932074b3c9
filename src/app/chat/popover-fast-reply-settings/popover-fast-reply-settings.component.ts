import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { settingsOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { FastReplies } from '../shared/fast-replies.service';

/** Leads to the ready-made replies. */
@Component({
  selector: 'popover-fast-reply-settings',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="list-row" (click)="openEdit()">
      <ion-icon [icon]="icon" aria-hidden="true" />
      <span class="text">{{ 'edytuj' | translate }}</span>
    </button>
  `,
})
export class PopoverFastReplySettingsComponent {
  private readonly panel = inject(Panel);
  private readonly replies = inject(FastReplies);
  protected readonly icon = settingsOutline;

  protected openEdit(): void {
    this.panel.close();
    void this.replies.edit();
  }
}
