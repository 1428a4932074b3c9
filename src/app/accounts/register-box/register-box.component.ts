import { Component, ElementRef, inject, input, output, signal, viewChild } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { KeyValueStore } from '../../core/key-value-store';
import { nickReplacer } from '../../core/nick';
import { ApiRegister } from '../../core/requests/api-register';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';
import { focusFirstError } from '../auth-content/focus-first-error';
import type { RegistrationForm } from '../auth-content/forms';
import { type Accepted, isAccepted } from '../shared/accepted';
import { BlockedEntry } from '../shared/blocked-entry';
import { SocialLoginComponent } from '../shared/social-login/social-login.component';
import { TermsAuthComponent } from '../shared/terms-auth/terms-auth.component';
import { ThisDevice } from '../shared/this-device.service';
import { GenderPickerComponent } from './gender-picker/gender-picker.component';

/** The first tap on its button opens the form, the second sends it. */
@Component({
  selector: 'register-box',
  imports: [GenderPickerComponent, IonButton, IonSpinner, SocialLoginComponent, TermsAuthComponent, TextFieldComponent, TranslatePipe],
  templateUrl: './register-box.component.html',
  styleUrls: ['../auth-content/box.css', './register-box.component.css'],
})
export class RegisterBoxComponent {
  private readonly requests = inject(ApiRegister);
  private readonly device = inject(ThisDevice);
  private readonly storage = inject(KeyValueStore);
  private readonly blocked = inject(BlockedEntry).way;
  private readonly toasts = inject(Toasts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly firstField = viewChild.required(TextFieldComponent);
  readonly form = input.required<RegistrationForm>();
  readonly isShort = input(false);
  readonly accepted = output<Accepted>();
  readonly acceptedByProvider = output<Accepted>();
  protected readonly isSending = signal(false);
  protected readonly cleanNick = nickReplacer;

  protected async finishRegistration(): Promise<void> {
    if (this.isSending()) return;
    const { isOpen } = this.form();
    if (isOpen()) return this.send();
    isOpen.set(true);
    // On a phone the keyboard would hide the form that has just opened.
    if (matchMedia('(pointer: fine)').matches) setTimeout(() => this.firstField().focus());
  }

  private async send(): Promise<void> {
    const { nick, email, password, gender, afiliate, errors } = this.form();
    this.isSending.set(true);
    try {
      const reply = await this.requests.finalStep({
        afiliate: afiliate(),
        device_language: await this.device.language(),
        fcm_token: this.device.fcmToken,
        user: { email: email(), password: password(), firstName: '', lastName: '', gender: gender(), terms: true, nick: nick() },
        languages: [],
        application_language: await this.storage.get('translator') ?? 'en',
      });
      if (isAccepted(reply)) return this.accepted.emit(reply);
      errors.set(reply.errors ?? {});
      if (reply.errors?.['blocked']) this.blocked.set('signup');
      else if (!await focusFirstError(this.element)) await this.toasts.failure({ reply });
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.isSending.set(false);
    }
  }
}
