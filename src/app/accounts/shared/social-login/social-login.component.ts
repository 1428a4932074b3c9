import { Component, inject, input, output, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { SocialProof, SocialReply } from '@contract/replies';
import { KeyValueStore } from '../../../core/storage/key-value-store';
import { ENVIRONMENT } from '../../../platform/environment';
import { type SocialAccount, type SocialMethod, SocialSignIn } from '../../../platform/social-sign-in';
import { Toasts } from '../../../ui/toasts';
import { type Accepted, isAccepted } from '../accepted';
import { ApiLogin } from '../api-login';
import { ApiRegister } from '../api-register';
import { BlockedEntry } from '../blocked-entry';
import { TermsAuthComponent } from '../terms-auth/terms-auth.component';
import { ThisDevice } from '../this-device.service';

/**
 * Google and Facebook: sign in with them, or show that the account is one's own. Who shows this component
 * then sends the proof in place of a password.
 */
@Component({
  selector: 'social-login',
  imports: [IonSpinner, TermsAuthComponent, TranslatePipe],
  templateUrl: './social-login.component.html',
  styleUrl: './social-login.component.css',
})
export class SocialLoginComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly provider = inject(SocialSignIn);
  private readonly requests = inject(ApiRegister);
  private readonly api = inject(ApiLogin);
  private readonly device = inject(ThisDevice);
  private readonly storage = inject(KeyValueStore);
  private readonly blocked = inject(BlockedEntry).shown;
  private readonly toasts = inject(Toasts);
  readonly showTerms = input(true);
  /** The provider's account confirms what only its owner may do, and signs nobody in. */
  readonly actionDeleteData = input(false);
  readonly confirmed = output<SocialProof>();
  readonly accepted = output<Accepted & SocialReply>();
  /** The provider whose window is open or whose account is being checked. */
  protected readonly pending = signal<SocialMethod | null>(null);

  protected readonly providers: { method: SocialMethod; provider: string }[] = [
    { method: 'google', provider: 'Google' },
    { method: 'facebook', provider: 'Facebook' },
  ];

  protected async login(method: SocialMethod): Promise<void> {
    if (this.pending()) return;
    this.pending.set(method);
    try {
      const { googleClientId, facebookAppId, apiServerURL: standInURL } = this.environment;
      const account = await this.provider.signIn(method, { googleClientId, facebookAppId, standInURL });
      if (!account) return;
      if (this.actionDeleteData()) await this.authorizeDeletion(account);
      else await this.signIn(account);
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.pending.set(null);
    }
  }

  private async signIn({ method, userId, name, email, proof }: SocialAccount): Promise<void> {
    const reply = await this.requests.social({
      method, userId, proof, username: name, email,
      application_language: await this.storage.get('translator') ?? 'en',
      device_language: await this.device.language(),
      fcm_token: this.device.fcmToken,
    });
    if (reply.error === 'blocked') this.blocked.set(true);
    else if (isAccepted(reply)) this.accepted.emit(reply);
    else await this.toasts.failure({ reply });
  }

  private async authorizeDeletion({ method, userId, proof }: SocialAccount): Promise<void> {
    const status = await this.api.authorizeDeleteBySocialMedia(method, userId, proof);
    if (status === 'granted') this.confirmed.emit({ method, userId, proof });
    else await this.toasts.failure(null);
  }
}
