import { Component, ElementRef, inject, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panel';
import { UserProvider } from '../../core/user-provider';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';
import { focusFirstError } from '../auth-content/focus-first-error';

/** A forgotten password: the address first, then the PIN from the mail with a new password. */
@Component({
  selector: 'page-modal-recover-password',
  imports: [IonButton, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './modal-recover-password.page.html',
  styleUrl: './modal-recover-password.page.css',
})
export class ModalRecoverPasswordPage {
  private readonly user = inject(UserProvider);
  protected readonly panel = inject(Panel);
  private readonly toasts = inject(Toasts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly userEmail = signal('');
  protected readonly userPin = signal('');
  protected readonly userPassword = signal('');
  protected readonly step = signal<1 | 2>(1);
  protected readonly error = signal<string | null>(null);
  protected readonly isSending = signal(false);

  protected async send(): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    this.error.set(null);
    try {
      await (this.step() === 1 ? this.sendRequest() : this.sendRequestConfirmation());
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.isSending.set(false);
    }
  }

  private async sendRequest(): Promise<void> {
    const reply = await this.user.passwordReset(this.userEmail());
    if (reply.status === 'ok') return this.step.set(2);
    if (reply.status !== 'validation') return this.toasts.failure({ reply });
    this.error.set('proszePodacPoprawnyEmail');
    await focusFirstError(this.element);
  }

  private async sendRequestConfirmation(): Promise<void> {
    const reply = await this.user.passwordResetConfirmation(this.userEmail(), this.userPin(), this.userPassword());
    if (reply.status === 'ok') {
      await this.toasts.show('gotowe');
      return this.panel.close();
    }
    const message = reply.errors?.['validation'];
    if (!message) return this.toasts.failure({ reply });
    this.error.set(String(message));
  }
}
