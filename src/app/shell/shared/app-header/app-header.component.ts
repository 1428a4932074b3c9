import { Component, inject, input } from '@angular/core';
import { IonHeader, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack } from 'ionicons/icons';
import { Panel } from '../../../core/panel';

/** Back control and title of a page that is opened over the tabs. */
@Component({
  selector: 'app-header',
  imports: [IonHeader, IonIcon, TranslatePipe],
  template: `
    <ion-header>
      <div>
        <button type="button" [attr.aria-label]="'wstecz' | translate" (click)="panel.dismiss()">
          <ion-icon [icon]="icon" aria-hidden="true" flip-rtl />
        </button>
        <h1>{{ pageTitle() }}</h1>
      </div>
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }
    div {
      display: flex;
      align-items: center;
      min-height: 52px;
      padding-top: var(--ion-safe-area-top, 0);
      background: var(--drovo-surface);
    }
    button {
      flex: none;
      width: 48px;
      height: 48px;
      border: 0;
      background: none;
      color: var(--drovo-link);
      font-size: 24px;
    }
    h1 {
      flex: 1;
      margin: 0;
      padding-inline-end: 48px;
      overflow: hidden;
      color: var(--drovo-link);
      font-size: 17px;
      font-weight: 600;
      text-align: center;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class AppHeaderComponent {
  protected readonly panel = inject(Panel);
  /** Ready to show. */
  readonly pageTitle = input.required<string>();
  protected readonly icon = chevronBack;
}
