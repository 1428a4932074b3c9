import { afterRenderEffect, Component, type ElementRef, model, output, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowUp } from 'ionicons/icons';
import { fitToText } from '../../../../ui/fit-to-text';

/** Where the two of a connection write. Its content is the button that stands there while nothing is written. */
@Component({
  selector: 'message-bar',
  imports: [IonIcon, TranslatePipe],
  template: `
    <form (submit)="sendMessage($event)">
      <textarea
        #field rows="1" maxlength="2000" enterkeyhint="send" [placeholder]="('wiadomosc' | translate) + '...'" [attr.aria-label]="'wiadomosc' | translate"
        [value]="content()" [attr.dir]="content() ? 'auto' : null" (input)="content.set($any($event.target).value)" (keydown.enter)="sendMessage($event)"
      ></textarea>
      @if (content()) {
        <button type="submit" (mousedown)="$event.preventDefault()" [attr.aria-label]="'wyslij' | translate"><ion-icon [icon]="icon" aria-hidden="true" /></button>
      } @else {
        <ng-content />
      }
    </form>
  `,
  styleUrl: './message-bar.component.css',
})
export class MessageBarComponent {
  readonly send = output<string>();
  /** What stands there. It outlasts the bar. */
  readonly content = model('');
  protected readonly icon = arrowUp;
  private readonly field = viewChild.required<ElementRef<HTMLTextAreaElement>>('field');

  constructor() {
    afterRenderEffect(() => {
      this.content();
      fitToText(this.field().nativeElement);
    });
  }

  protected sendMessage(event: Event): void {
    // This return key ends a word, as people write in Korean or Chinese.
    if (event instanceof KeyboardEvent && event.isComposing) return;
    event.preventDefault();
    this.send.emit(this.content());
    this.content.set('');
    const field = this.field().nativeElement;
    // What came since the last drawing isn't bound yet.
    field.value = '';
    field.focus();
  }
}
