import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GenderPickerComponent } from '../../accounts/shared/gender-picker/gender-picker.component';
import { InformationPages } from '../../help/shared/information-pages.service';
import { BirthDateFieldComponent } from '../birth-date-field/birth-date-field.component';
import { CreatorData } from '../drovo-creator/creator-data';

/** Asks how old somebody is; who came with a social account hasn't told their gender either. */
@Component({
  selector: 'creator-person',
  imports: [BirthDateFieldComponent, GenderPickerComponent, TranslatePipe],
  template: `
    <h2>{{ 'dataUrodzenia' | translate }} <sup>*</sup></h2>
    <birth-date-field [date]="data.profile().birth_date" [isFaulty]="data.isTooYoung()" (picked)="data.saveBirthDate($event)" />
    @if (data.profile().is_from_social_media) {
      <gender-picker isRequired [gender]="data.gender()" (genderChange)="data.saveGender($event)" />
    }
    <p class="soft">{{ 'edycjaWieku' | translate }}</p>
    <button type="button" class="link" (click)="information.open('terms')">{{ 'regulamin' | translate }}</button>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 12px;
    }
    h2,
    p {
      justify-self: start;
      margin: 0;
    }
    h2 {
      font-size: 17px;
    }
    p {
      font-size: 14px;
      line-height: 1.45;
    }
  `,
})
export class CreatorPersonComponent {
  protected readonly data = inject(CreatorData);
  protected readonly information = inject(InformationPages);
}
