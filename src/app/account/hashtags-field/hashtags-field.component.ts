import { Component, type ElementRef, input, model, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular';

/** One text that holds all hashtags. A button can stand beside the one that adds a "#". */
@Component({
  selector: 'hashtags-field',
  imports: [IonButton],
  template: `
    <textarea #box class="long-text" rows="2" [dir]="text() ? 'auto' : ''" autocapitalize="none" autocorrect="off" spellcheck="false"
      [maxLength]="limit()" [placeholder]="label()" [attr.aria-label]="label()" [value]="text()"
      (input)="text.set(box.value)" (keydown.enter)="$event.preventDefault()"></textarea>
    <div>
      <ion-button class="quiet in-row" (click)="addHashCode()"><bdi dir="ltr"># Hash</bdi></ion-button>
      <ng-content />
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
    }
    textarea {
      min-height: 78px;
      max-height: 45vh;
      field-sizing: content;
    }
    div {
      display: flex;
      justify-content: space-between;
      gap: 12px;
    }
  `,
})
export class HashtagsFieldComponent {
  readonly text = model.required<string>();
  /** Ready to show. */
  readonly label = input.required<string>();
  /** Characters. */
  readonly limit = input.required<number>();
  private readonly box = viewChild.required<ElementRef<HTMLTextAreaElement>>('box');

  /** In place of what is selected. */
  protected addHashCode(): void {
    const box = this.box().nativeElement;
    // Whoever tells that the field is full hears of it as if it were typed.
    box.dispatchEvent(new InputEvent('beforeinput', { data: '#', bubbles: true }));
    box.setRangeText('#', box.selectionStart, box.selectionEnd, 'end');
    if (box.value.length > this.limit()) box.value = box.value.slice(0, this.limit());
    this.text.set(box.value);
    box.focus();
  }
}
