import { Component, inject, input, output } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Overlays } from '../../core/panels/overlays';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import type { SignInForm } from '../auth-content/forms';
import { type Accepted, isAccepted } from '../shared/accepted';
import { ApiLogin } from '../shared/api-login';
import { BlockedEntry } from '../shared/blocked-entry';
import { SocialLoginComponent } from '../shared/social-login/social-login.component';
import { ThisDevice } from '../shared/this-device.service';

@Component({
  selector: 'sign-in-box',
  imports: [IonButton, IonSpinner, SocialLoginComponent, TextFieldComponent, TranslatePipe],
  templateUrl: './sign-in-box.component.html',
  styleUrls: ['../auth-content/box.css', './sign-in-box.component.css'],
})
export class SignInBoxComponent {
  private readonly requests = inject(ApiLogin);
  private readonly device = inject(ThisDevice);
  private readonly blocked = inject(BlockedEntry).shown;
  private readonly overlays = inject(Overlays);
  readonly typed = input.required<SignInForm>();
  readonly accepted = output<Accepted>();
  readonly acceptedByProvider = output<Accepted>();
  protected readonly form = new Form();

  protected login(): Promise<void> {
    return this.form.submit(async () => {
      const { emailNick, password } = this.typed();
      const reply = await this.requests.login({
        email: emailNick(), password: password(), fcm_token: this.device.fcmToken, device_id: await this.device.id(),
      });
      if (isAccepted(reply)) return this.accepted.emit(reply);
      return reply.errors?.['blocked'] ? this.blocked.set(true) : reply;
    });
  }

  protected resetPassword(): void {
    void this.overlays.modal(
      () => import('../modal-recover-password/modal-recover-password.page').then(file => file.ModalRecoverPasswordPage),
      { cssClass: ['modal-recover-password', 'web-center'] },
    );
  }
}
