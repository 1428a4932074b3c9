import { Component, inject } from '@angular/core';
import { IonButton, IonDatetime } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { formatISO, subYears } from 'date-fns';
import { ADULT } from '@contract/words';
import { Panel } from '../../core/panels/panel';

/** Wheels for a day, a month and a year. Answers "YYYY-MM-DD". */
@Component({
  selector: 'birth-date-picker',
  imports: [IonButton, IonDatetime, TranslatePipe],
  template: `
    <h1>{{ 'dataUrodzenia' | translate }}</h1>
    <ion-datetime #picker presentation="date" size="cover" min="1900-01-01" [preferWheel]="true" [max]="latest" [value]="start" [locale]="locale" />
    <footer>
      <ion-button class="quiet" (click)="panel.close()">{{ 'anuluj' | translate }}</ion-button>
      <ion-button class="main-action" (click)="pick(picker.value)">Ok</ion-button>
    </footer>
  `,
  styles: `
    h1 {
      margin: 20px 20px 0;
      font-size: 20px;
      text-align: center;
    }
    ion-datetime {
      --background: none;
      --wheel-fade-background-rgb: var(--drovo-surface-rgb);
      /* Rows end a little beyond what fades them out. */
      clip-path: inset(8px 0);
    }
    footer {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
      padding: 0 20px 20px;
    }
    .quiet {
      min-height: 50px;
    }
  `,
})
export class BirthDatePickerPage {
  protected readonly panel = inject<Panel<string>>(Panel);
  protected readonly start = formatISO(subYears(new Date(), ADULT), { representation: 'date' });
  /** Who is too young may say so. */
  protected readonly latest = `${this.start.slice(0, 4)}-12-31`;
  protected readonly locale = document.documentElement.lang;

  /** The wheels add a time. */
  protected pick(value: IonDatetime['value']): void {
    this.panel.close(String(value).slice(0, 10));
  }
}
