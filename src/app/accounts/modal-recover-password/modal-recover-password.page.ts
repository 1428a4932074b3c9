import { Component, inject, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { refuses, type Reply } from '@contract/records';
import { Panel } from '../../core/panels/panel';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';
import { ApiLogin } from '../shared/api-login';

/** A forgotten password: the address first, then the PIN from the mail with a new password. */
@Component({
  selector: 'page-modal-recover-password',
  imports: [IonButton, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './modal-recover-password.page.html',
  styleUrl: './modal-recover-password.page.css',
})
export class ModalRecoverPasswordPage {
  private readonly api = inject(ApiLogin);
  protected readonly panel = inject(Panel);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslateService);
  protected readonly userEmail = signal('');
  protected readonly userPin = signal('');
  protected readonly userPassword = signal('');
  protected readonly step = signal<1 | 2>(1);
  protected readonly form = new Form();

  protected send(): Promise<void> {
    return this.form.submit(() => this.step() === 1 ? this.sendRequest() : this.sendRequestConfirmation());
  }

  private async sendRequest(): Promise<Reply | void> {
    const reply = await this.api.passwordReset(this.userEmail());
    if (reply.status === 'validation') return { errors: { email: this.translate.instant('proszePodacPoprawnyEmail') } };
    if (reply.status === 'error') return reply;
    this.step.set(2);
  }

  private async sendRequestConfirmation(): Promise<Reply | void> {
    const reply = await this.api.passwordResetConfirmation(this.userEmail(), this.userPin(), this.userPassword());
    if (refuses(reply)) return reply;
    await this.toasts.show('gotowe');
    this.panel.close();
  }
}
