import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../../ui/question/question.component';

/** A call costs something else than its card says. Answers true when the client wants it all the same. */
@Component({
  selector: 'price-question',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="'polacz' | translate" [no]="'anuluj' | translate">
      {{ 'cenaSieZmienila' | translate }}<br /><b dir="ltr">{{ price() }}</b>
    </app-question>
  `,
})
export class PriceQuestionComponent {
  /** "$0.60/min" */
  readonly price = input.required<string>();
}
