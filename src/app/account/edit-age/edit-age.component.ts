import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ADULT } from '@contract/words';
import { COUNT_MASK } from '../../ui/amount-mask';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { Editor } from '../shared/editor';
import type { AgeRange } from '../shared/editors.service';

const OLDEST = 99;

/** Edits from and to which age people are looked for. */
@Component({
  selector: 'edit-age',
  imports: [EditorFrameComponent, MaskitoDirective, TakesFocusDirective, TranslatePipe],
  template: `
    <editor-frame [title]="'wiek' | translate" [changed]="isInOrder()" (back)="panel.dismiss()" (save)="finish()">
      <div>
        <input #first type="text" inputmode="numeric" autocomplete="off" enterkeyhint="next" [takesFocus]="active() === 'age_from'" [maskito]="mask"
          [placeholder]="'od' | translate" [attr.aria-label]="'od' | translate" [value]="from()" (input)="from.set(first.value)"
          (blur)="settle()" (keydown.enter)="last.focus()" />
        -
        <input #last type="text" inputmode="numeric" autocomplete="off" enterkeyhint="done" [takesFocus]="active() === 'age_to'" [maskito]="mask"
          [placeholder]="'do' | translate" [attr.aria-label]="'do' | translate" [value]="to()" (input)="to.set(last.value)"
          (blur)="settle()" (keydown.enter)="finish()" />
      </div>
    </editor-frame>
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: 16px;
      padding-top: 24px;
      font-size: 24px;
    }
    input {
      width: 88px;
      height: 54px;
      border: 0;
      border-bottom: 2px solid var(--drovo-blue);
      border-radius: 0;
      outline: 0;
      background: none;
      color: inherit;
      font: inherit;
      font-weight: 700;
      text-align: center;
    }
  `,
})
export class EditAgeComponent extends Editor<AgeRange> {
  private readonly toasts = inject(Toasts);
  readonly start = input.required<AgeRange>();
  readonly active = input.required<keyof AgeRange>();
  protected readonly from = linkedSignal(() => String(this.start().age_from ?? ''));
  protected readonly to = linkedSignal(() => String(this.start().age_to ?? ''));
  private readonly ages = computed(() => ({ age_from: within(this.from(), ADULT), age_to: within(this.to(), OLDEST) }));
  protected readonly isInOrder = computed(() => {
    const { age_from, age_to } = this.ages();
    return age_from === null || age_to === null || age_from <= age_to;
  });
  protected readonly mask = COUNT_MASK;

  /** Somebody has left a box. */
  protected settle(): void {
    const { age_from, age_to } = this.ages();
    this.from.set(String(age_from ?? ''));
    this.to.set(String(age_to ?? ''));
    if (!this.isInOrder()) void this.toasts.show('wiekDopuszczalneWartosci', TOAST_MS.success);
  }

  protected finish(): void {
    this.settle();
    if (this.isInOrder()) void this.confirm(this.ages());
  }
}

function within(typed: string, instead: number): number | null {
  if (!typed) return null;
  const age = Number(typed);
  return age > OLDEST ? instead : Math.max(age, ADULT);
}
