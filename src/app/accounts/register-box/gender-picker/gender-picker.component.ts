import { Component, input, model } from '@angular/core';
import type { Gender } from '@contract/words';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { femaleOutline, maleFemaleOutline, maleOutline } from 'ionicons/icons';

@Component({
  selector: 'gender-picker',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div role="radiogroup" aria-labelledby="gender-caption">
      @for (choice of choices; track choice.gender) {
        <label [class]="choice.gender">
          <input type="radio" name="gender" [value]="choice.gender" [checked]="gender() === choice.gender"
            [attr.aria-label]="choice.text | translate" [attr.aria-invalid]="isFaulty() ? true : null"
            (change)="gender.set(choice.gender)" />
          <ion-icon [icon]="choice.icon" aria-hidden="true" />
        </label>
      }
    </div>
    <span id="gender-caption">{{ 'wybierzPlec' | translate }}</span>
  `,
  styleUrl: './gender-picker.component.css',
  host: { '[class.faulty]': 'isFaulty()' },
})
export class GenderPickerComponent {
  readonly gender = model<Gender | ''>('');
  readonly isFaulty = input(false);
  protected readonly choices: { gender: Gender; text: string; icon: string }[] = [
    { gender: 'female', text: 'kobieta', icon: femaleOutline },
    { gender: 'male', text: 'mezczyzna', icon: maleOutline },
    { gender: 'unisex', text: 'innaPlec', icon: maleFemaleOutline },
  ];
}
