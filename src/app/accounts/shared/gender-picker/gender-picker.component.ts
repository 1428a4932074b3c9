import { booleanAttribute, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Gender } from '@contract/words';

@Component({
  selector: 'gender-picker',
  imports: [TranslatePipe],
  template: `
    <div role="radiogroup" aria-labelledby="gender-caption">
      @for (choice of choices; track choice.gender) {
        <label [class]="choice.gender">
          <input type="radio" name="gender" [value]="choice.gender" [checked]="gender() === choice.gender"
            [attr.aria-label]="choice.text | translate" [attr.aria-invalid]="isFaulty() ? true : null"
            (change)="gender.set(choice.gender)" />
        </label>
      }
    </div>
    <span id="gender-caption">{{ 'wybierzPlec' | translate }} @if (isRequired()) {<sup>*</sup>}</span>
  `,
  styleUrl: './gender-picker.component.css',
  host: { '[class.faulty]': 'isFaulty()' },
})
export class GenderPickerComponent {
  readonly gender = model<Gender | ''>('');
  readonly isFaulty = input(false);
  /** Says so with a star. */
  readonly isRequired = input(false, { transform: booleanAttribute });
  protected readonly choices: { gender: Gender; text: string }[] = [
    { gender: 'female', text: 'kobieta' },
    { gender: 'male', text: 'mezczyzna' },
    { gender: 'unisex', text: 'innaPlec' },
  ];
}
