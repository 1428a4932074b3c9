import { afterRenderEffect, Component, type ElementRef, output, signal, viewChild } from '@angular/core';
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
        [value]="messageContent()" (input)="messageContent.set($any($event.target).value)" (keydown.enter)="sendMessage($event)"
      ></textarea>
      @if (messageContent()) {
        <button type="submit" [attr.aria-label]="'wyslij' | translate"><ion-icon [icon]="icon" aria-hidden="true" /></button>
      } @else {
        <ng-content />
      }
    </form>
  `,
  styleUrl: './message-bar.component.css',
})
export class MessageBarComponent {
  readonly send = output<string>();
  protected readonly icon = arrowUp;
  protected readonly messageContent = signal('');
  private readonly field = viewChild.required<ElementRef<HTMLTextAreaElement>>('field');

  constructor() {
    afterRenderEffect(() => {
      this.messageContent();
      fitToText(this.field().nativeElement);
    });
  }

  protected sendMessage(event: Event): void {
    event.preventDefault();
    this.send.emit(this.messageContent());
    this.messageContent.set('');
  }
}
