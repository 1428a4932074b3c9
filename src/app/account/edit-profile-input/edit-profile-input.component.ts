import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EditorFrameComponent } from '../../ui/editor-frame/editor-frame.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { TOAST_MS } from '../../ui/toasts';
import { HashtagsFieldComponent } from '../hashtags-field/hashtags-field.component';
import { Editor } from '../shared/editor';
import type { TextField } from '../shared/editors.service';
import { TEXT_FIELDS } from '../shared/text-fields';

/** Edits one text. */
@Component({
  selector: 'edit-profile-input',
  imports: [EditorFrameComponent, HashtagsFieldComponent, TakesFocusDirective, TextFieldComponent, TranslatePipe],
  templateUrl: './edit-profile-input.component.html',
  styles: `
    textarea {
      min-height: 78px;
      max-height: 45vh;
      field-sizing: content;
    }
  `,
})
export class EditProfileInputComponent extends Editor<string> {
  private readonly translate = inject(TranslateService);
  readonly field = input.required<TextField>();
  readonly start = input.required<string>();
  protected readonly text = linkedSignal(this.start);
  protected readonly rules = computed(() => TEXT_FIELDS[this.field()]);
  protected readonly label = computed(() => {
    const [first, last] = [this.rules().label].flat().map(key => this.translate.instant(key) as string);
    return this.rules().kind !== 'long' ? first! : last ? `${first} & ${last.toLowerCase()}` : first!.toLowerCase();
  });
  private readonly isFull = signal(false);
  protected readonly problem = computed(() =>
    this.isFull() ? this.translate.instant(this.rules().overLimit!) as string : this.form.error(this.field()));

  /** The field takes no more than its limit, also of what is pasted. */
  protected tellLimit({ target, data }: InputEvent): void {
    const { value, selectionStart, selectionEnd } = target as HTMLInputElement;
    const { limit, overLimit } = this.rules();
    const isOver = value.length - (selectionEnd! - selectionStart!) + (data?.length ?? 0) > limit;
    if (!isOver || !overLimit || this.isFull()) return;
    this.isFull.set(true);
    setTimeout(() => this.isFull.set(false), TOAST_MS.note);
  }
}
