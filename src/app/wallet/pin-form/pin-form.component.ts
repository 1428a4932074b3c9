/*
 * Takes a PIN, and where asked its repetition and a password, and hands them to the send function
 * of the page around it. verifyPin has missing check the entry first, so an incomplete one isn't
 * sent, and gives local errors the same shape as those of the backend. An accepted entry closes
 * the panel with true; otherwise the focus goes to the row of boxes at fault.
 */
import { Component, inject, input, signal, viewChildren } from '@angular/core';
import { IonButton, IonIcon, IonInputOtp, IonSpinner } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import type { Reply } from '@contract/records';
import { Panel } from '../../core/panels/panel';
import { latin } from '../../ui/amount-mask';
import { CodeBoxesDirective } from '../../ui/code-boxes.directive';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';

export interface PinEntry {
  pin: string;
  replayPin: string;
  password: string;
}

const LENGTH = 4;

/** What the three panels about the PIN have in common. The panel answers true once the backend has accepted the entry. */
@Component({
  selector: 'pin-form',
  imports: [CodeBoxesDirective, IonButton, IonIcon, IonInputOtp, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './pin-form.component.html',
  styleUrl: './pin-form.component.css',
})
export class PinFormComponent {
  private readonly translate = inject(TranslateService);
  private readonly boxes = viewChildren(IonInputOtp);
  protected readonly panel = inject(Panel<boolean>);
  protected readonly form = new Form();

  /** Dictionary keys. */
  readonly heading = input.required<string>();
  readonly button = input('zapisz');
  /** A new PIN is entered twice. */
  readonly isNew = input(true);
  readonly needsPassword = input(false);
  readonly send = input.required<(entry: PinEntry) => Promise<Reply>>();

  protected readonly length = LENGTH;
  protected readonly password = signal('');
  protected readonly pin = signal('');
  protected readonly replayPin = signal('');
  protected readonly closeIcon = closeOutline;

  protected async verifyPin(): Promise<void> {
    await this.form.submit(async () => {
      // Both PINs go through the same conversion before their lengths and digits are compared.
      const entry = { password: this.password(), pin: latin(this.pin()), replayPin: latin(this.replayPin()) };
      const missing = this.missing(entry);
      const reply = missing ? { errors: { [missing[0]]: this.translate.instant(missing[1]) as string } } : await this.send()(entry);
      if (reply.status === 'ok') return this.panel.close(true);
      // Digits typed over others would leave some of these.
      if (!missing && reply.errors?.['pin']) this.clear();
      return reply;
    });
    // Row 0 is the PIN, row 1 its repetition. An error of the password moves no focus.
    if (this.form.error('pin')) await this.focus(0);
    else if (this.form.error('replayPin')) await this.focus(1);
  }

  /** The first thing that stands against the entry: its field, and the key of the text. */
  private missing({ password, pin, replayPin }: PinEntry): [field: string, text: string] | null {
    if (this.needsPassword() && !password) return ['password', 'proszePodacHaslo'];
    if (pin.length < LENGTH) return ['pin', 'ProszePodacPin'];
    // 1234 twice passes. 1234 with 12 asks for the repetition and keeps the digits. 1234 with 1243
    // clears both rows and puts the error on the PIN, so that typing starts over in row 0.
    if (!this.isNew() || pin === replayPin) return null;
    if (replayPin.length < LENGTH) return ['replayPin', 'ProszePodacPin'];
    this.clear();
    return ['pin', 'wpiszDwukrotniePin'];
  }

  private clear(): void {
    this.pin.set('');
    this.replayPin.set('');
  }

  protected async focus(row: 0 | 1): Promise<void> {
    // Without a second row of boxes there is nothing to focus, and the call does nothing.
    await this.boxes()[row]?.setFocus(0);
  }
}
