/*
 * Lists choices as buttons on a sheet and closes the panel with the value of the one tapped.
 * `Choices.ask` opens it through the layers and hands over both inputs; the value given to `close`
 * is the answer that its caller waits for.
 */
import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { SheetComponent } from '../sheet/sheet.component';
import type { Choice } from './choices.service';

@Component({
  selector: 'choice-sheet',
  imports: [IonIcon, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="title() | translate">
      @for (choice of choices(); track choice.value) {
        <button type="button" (click)="panel.close(choice.value)">
          <ion-icon [icon]="choice.icon" aria-hidden="true" />
          {{ choice.text | translate }}
        </button>
      }
    </app-sheet>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: 12px;
      width: 100%;
      min-height: 56px;
      padding: 0;
      border: 0;
      border-radius: var(--drovo-radius);
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    button:active {
      background: var(--drovo-field);
    }
    ion-icon {
      flex: none;
      font-size: 24px;
    }
  `,
})
export class ChoiceSheetComponent {
  /**
   * A key of the dictionary, as the template translates it.
   */
  readonly title = input.required<string>();
  /**
   * Shown in the order given. The loop tracks them by `value`, so no two may share one.
   */
  readonly choices = input.required<readonly Choice[]>();
  /**
   * The type argument exists for the compiler alone: what is looked up at run time is `Panel`, and
   * `<string>` makes `close` take a choice's value.
   */
  protected readonly panel = inject(Panel<string>);
}
