import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { SHARE_TARGETS, type ShareTarget } from './share-targets';

/** Where the own promo video can go, side by side. */
@Component({
  selector: 'share-apps',
  imports: [IonIcon, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'udostepnijPromoStory' | translate">
      <div>
        @for (target of targets(); track target) {
          <button type="button" (click)="panel.close(target)">
            <ion-icon [icon]="all[target].icon" aria-hidden="true" />{{ all[target].label | translate }}
          </button>
        }
      </div>
    </app-sheet>
  `,
  styles: `
    div {
      display: flex;
      gap: 8px;
      margin-inline: -20px;
      padding: 4px 20px 8px;
      overflow-x: auto;
    }
    button {
      display: grid;
      flex: none;
      justify-items: center;
      gap: 8px;
      width: 72px;
      padding: 0;
      font-size: 12px;
    }
    ion-icon {
      padding: 13px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
      color: var(--drovo-link);
      font-size: 24px;
    }
    button:active ion-icon {
      background: var(--drovo-line);
    }
  `,
})
export class ShareAppsComponent {
  readonly targets = input.required<readonly ShareTarget[]>();
  protected readonly panel = inject(Panel<ShareTarget>);
  protected readonly all = SHARE_TARGETS;
}
