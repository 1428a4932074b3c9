import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { star, starOutline } from 'ionicons/icons';

/** A rating of one to six stars, to read or to give. */
@Component({
  selector: 'star-row',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (number of [1, 2, 3, 4, 5, 6]; track number) {
      <button type="button" [class.full]="number <= value()" [disabled]="readonly()" [attr.aria-pressed]="number === value()"
        [attr.aria-label]="('ocena' | translate) + ' ' + number" (click)="choose.emit(number)">
        <ion-icon [icon]="number <= value() ? icons.star : icons.starOutline" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
    }
    button {
      display: grid;
      place-items: center;
      width: 48px;
      height: 48px;
      color: var(--drovo-text-soft);
      font-size: 34px;
      transition: transform 120ms;
    }
    button:not(:disabled):active {
      transform: scale(1.25);
    }
    .full {
      color: var(--drovo-promo);
    }
    @media (width < 350px) {
      button {
        width: 44px;
      }
    }
  `,
})
export class StarRowComponent {
  readonly value = input.required<number>();
  readonly readonly = input(false);
  readonly choose = output<number>();
  protected readonly icons = { star, starOutline };
}
