import { Component, inject, input, output, viewChild } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LONGEST_NICK } from '@contract/words';
import { nickReplacer } from '../../core/helpers/nick';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import type { RegistrationForm } from '../auth-content/forms';
import { type Accepted, isAccepted } from '../shared/accepted';
import { ApiRegister } from '../shared/api-register';
import { BlockedEntry } from '../shared/blocked-entry';
import { GenderPickerComponent } from '../shared/gender-picker/gender-picker.component';
import { SocialLoginComponent } from '../shared/social-login/social-login.component';
import { TermsAuthComponent } from '../shared/terms-auth/terms-auth.component';
import { ThisDevice } from '../shared/this-device.service';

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
  private readonly blocked = inject(BlockedEntry).shown;
  private readonly firstField = viewChild.required(TextFieldComponent);
  readonly typed = input.required<RegistrationForm>();
  readonly isShort = input(false);
  readonly accepted = output<Accepted>();
  readonly acceptedByProvider = output<Accepted>();
  protected readonly form = new Form();
  protected readonly cleanNick = nickReplacer;
  protected readonly longestNick = LONGEST_NICK;

  protected async finishRegistration(): Promise<void> {
    const { isOpen } = this.typed();
    if (isOpen()) return this.send();
    isOpen.set(true);
    // On a phone the keyboard would hide the form that has just opened.
    if (matchMedia('(pointer: fine)').matches) setTimeout(() => this.firstField().focus());
  }

  private send(): Promise<void> {
    return this.form.submit(async () => {
      const { nick, email, password, gender, afiliate } = this.typed();
      const reply = await this.requests.finalStep({
        afiliate: afiliate(),
        device_language: await this.device.language(),
        fcm_token: this.device.fcmToken,
        user: { email: email(), password: password(), firstName: '', lastName: '', gender: gender(), terms: 1, nick: nick() },
        languages: [],
        application_language: await this.storage.get('translator') ?? 'en',
      });
      if (isAccepted(reply)) return this.accepted.emit(reply);
      return reply.errors?.['blocked'] ? this.blocked.set(true) : reply;
    });
  }
}
