import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack } from 'ionicons/icons';

@Component({
  selector: 'sheet-header',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" [attr.aria-label]="'wstecz' | translate" (click)="back.emit()">
      <ion-icon [icon]="icon" aria-hidden="true" flip-rtl />
    </button>
    <div>
      <h2>{{ title() }}</h2>
      @if (subtitle()) {
        <p class="soft">{{ subtitle() }}</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 4px;
      padding-bottom: 8px;
    }
    button {
      flex: none;
      width: var(--drovo-touch);
      height: var(--drovo-touch);
      border: 0;
      background: none;
      color: var(--drovo-link);
      font-size: 24px;
    }
    h2,
    p {
      margin: 0;
      font-size: 14px;
    }
    h2 {
      font-size: 18px;
    }
  `,
})
export class SheetHeaderComponent {
  readonly title = input.required<string>();
  readonly subtitle = input<string | null>(null);
  readonly back = output();
  protected readonly icon = chevronBack;
}
