import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton, IonPicker, IonPickerColumn, IonPickerColumnOption } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';

export interface Wheel {
  /** Key of the dictionary. The wheel stands on its name until it is turned. */
  name: string;
  values: readonly number[];
}

/** Numbers to choose on wheels. Answers one for each wheel: 0 where it still stands on its name. */
@Component({
  selector: 'wheel-picker',
  imports: [IonButton, IonPicker, IonPickerColumn, IonPickerColumnOption, TranslatePipe],
  template: `
    <h1>{{ title() | translate }}</h1>
    <ion-picker>
      @for (wheel of wheels(); track wheel.name; let index = $index) {
        <ion-picker-column [value]="-1" [attr.aria-label]="wheel.name | translate" (ionChange)="turn(index, $event.detail.value)">
          <ion-picker-column-option [value]="-1">{{ wheel.name | translate }}</ion-picker-column-option>
          @for (value of wheel.values; track value) {
            <ion-picker-column-option [value]="value">{{ value }}</ion-picker-column-option>
          }
        </ion-picker-column>
      }
    </ion-picker>
    <footer>
      <ion-button class="quiet" (click)="panel.close()">{{ 'anuluj' | translate }}</ion-button>
      <ion-button class="main-action" (click)="panel.close(chosen())">{{ 'Wybierz' | translate }}</ion-button>
    </footer>
  `,
  styles: `
    h1 {
      margin: 20px 20px 0;
      font-size: 20px;
      text-align: center;
    }
    ion-picker {
      --fade-background-rgb: var(--drovo-surface-rgb);
    }
    footer {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
      padding: 12px 20px 20px;
    }
    ion-button {
      --padding-start: 8px;
      --padding-end: 8px;
      min-height: 50px;
    }
  `,
})
export class WheelPickerPage {
  readonly title = input.required<string>();
  readonly wheels = input.required<readonly Wheel[]>();
  protected readonly panel = inject(Panel<number[]>);
  protected readonly chosen = linkedSignal(() => this.wheels().map(() => 0));

  protected turn(index: number, value: string | number | undefined): void {
    this.chosen.update(chosen => chosen.with(index, Math.max(0, Number(value))));
  }
}
