import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Overlays } from '../../core/panels/overlays';

/** A birth date in three boxes: day, month and year. */
@Component({
  selector: 'birth-date-field',
  imports: [TranslatePipe],
  template: `
    <button type="button" dir="ltr" [attr.aria-label]="('dataUrodzenia' | translate) + ' ' + parts().join('-')" (click)="choose()">
      @for (part of parts(); track $index) {
        <span>{{ part }}</span>
      }
    </button>
  `,
  styles: `
    :host {
      width: 100%;
    }
    button {
      display: grid;
      grid-template-columns: 1fr 1fr 1.5fr;
      gap: 8px;
      width: 100%;
      max-width: 260px;
      margin-inline: auto;
      padding: 0;
      font-size: 20px;
      font-weight: 700;
    }
    span {
      display: grid;
      place-items: center;
      height: 54px;
      border: 1.5px solid transparent;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
    }
    :host(.unknown) span {
      color: var(--drovo-text-soft);
      font-weight: 400;
    }
    :host(.faulty) span {
      border-color: var(--drovo-busy);
    }
  `,
  host: { '[class.unknown]': '!date()', '[class.faulty]': 'isFaulty()' },
})
export class BirthDateFieldComponent {
  private readonly overlays = inject(Overlays);
  /** "YYYY-MM-DD"; a time may follow. */
  readonly date = input.required<string | null>();
  readonly isFaulty = input(false);
  readonly picked = output<string>();
  protected readonly parts = computed(() => this.date()?.slice(0, 10).split('-').reverse() ?? ['DD', 'MM', 'YYYY']);

  protected async choose(): Promise<void> {
    const date = await this.overlays.modal<string>(
      () => import('../birth-date-picker/birth-date-picker.page').then(m => m.BirthDatePickerPage), { cssClass: ['web-center', 'question'] });
    if (date) this.picked.emit(date);
  }
}
