import { Component, computed, type ElementRef, input, model, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

let count = 0;

/** A labelled field of a form, with an `.icon-button` or a sign at its end as its content. What is wrong with it stands under it. */
@Component({
  selector: 'app-text-field',
  imports: [TranslatePipe],
  templateUrl: './text-field.component.html',
  styleUrl: './text-field.component.css',
})
export class TextFieldComponent {
  readonly value = model('');
  /** A dictionary key. */
  readonly label = input.required<string>();
  /** A dictionary key, for whoever is in the empty field. */
  readonly hint = input<string>();
  /** The name under which browsers and password managers remember the value. */
  readonly name = input('');
  readonly type = input<'text' | 'email' | 'password' | 'number'>('text');
  readonly autocomplete = input('off');
  readonly enterKey = input<'next' | 'done' | 'go' | 'send'>('next');
  readonly maxLength = input<number>();
  readonly disabled = input(false);
  /** Ready to show. */
  readonly error = input<string | null>();
  /** What may stay of a typed text. */
  readonly clean = input((text: string) => text);
  /** Several password fields can share it, so that one eye shows them all. */
  readonly isMasked = model(true);

  protected readonly id = `text-field-${++count}`;
  protected readonly inputType = computed(() => {
    if (this.type() === 'password') return this.isMasked() ? 'password' : 'text';
    // A number's digits are a text: no arrows, and zeros at the start stay. So is an e-mail address:
    // browsers hide the space that keyboards put behind a suggestion, and then lose the cursor.
    return 'text';
  });
  protected readonly inputMode = computed(() => ({ number: 'numeric', email: 'email', text: null, password: null })[this.type()]);
  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');

  focus(): void {
    this.box().nativeElement.focus();
  }

  /** The key "next" of an iPhone is an Enter, which would send the form. */
  protected goOn(event: Event): void {
    if (this.enterKey() !== 'next' || (event as KeyboardEvent).isComposing) return;
    const box = this.box().nativeElement;
    const boxes = [...box.form?.querySelectorAll<HTMLInputElement>('input:enabled') ?? []];
    const next = boxes[boxes.indexOf(box) + 1];
    if (!next) return;
    event.preventDefault();
    next.focus();
  }

  protected read(event: Event): void {
    const box = event.target as HTMLInputElement;
    const cleaned = this.clean()(this.type() === 'email' ? box.value.replace(/\s/g, '') : box.value);
    // Changing the text while a keyboard composes a word would double its letters.
    if (cleaned !== box.value && !(event as InputEvent).isComposing) {
      const behind = box.value.length - (box.selectionEnd ?? box.value.length);
      box.value = cleaned;
      if (box.type === 'text') box.setSelectionRange(cleaned.length - behind, cleaned.length - behind);
    }
    this.value.set(cleaned);
  }
}
