import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { downloadOutline, flagOutline, trashOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { Form } from '../../ui/form';
import { ApiPromoStories } from '../shared/api-promo-stories';

export type PromoStoryAction = 'save' | 'delete' | 'report';

/** What can be done with a story. It deletes by itself, and answers the choice. */
@Component({
  selector: 'dropdown-my-promo-story-settings',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (type() === 'client') {
      <button type="button" class="list-row" (click)="panel.close('report')">
        <ion-icon [icon]="icons.flagOutline" aria-hidden="true" />
        <span class="text">{{ 'zglos' | translate }}</span>
      </button>
    } @else {
      <button type="button" class="list-row" (click)="panel.close('save')">
        <ion-icon [icon]="icons.downloadOutline" aria-hidden="true" />
        <span class="text">{{ 'zapisz' | translate }}</span>
      </button>
      <button type="button" class="list-row" [disabled]="form.isSending()" (click)="delete()">
        <ion-icon [icon]="icons.trashOutline" aria-hidden="true" />
        <span class="text">{{ 'usun' | translate }}</span>
      </button>
    }
  `,
})
export class DropdownMyPromoStorySettingsPage {
  protected readonly panel = inject(Panel<PromoStoryAction>);
  private readonly api = inject(ApiPromoStories);
  protected readonly form = new Form();
  /** "client": it is somebody else's. */
  readonly type = input<string>();
  readonly id = input(0);
  protected readonly icons = { downloadOutline, flagOutline, trashOutline };

  protected delete(): Promise<void> {
    return this.form.submit(async () => {
      await this.api.deletePromoStory(this.id());
      this.panel.close('delete');
    });
  }
}
