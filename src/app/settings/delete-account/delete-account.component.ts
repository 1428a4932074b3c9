import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { refuses, type Reply } from '@contract/records';
import type { SocialProof } from '@contract/replies';
import { Session } from '../../accounts/shared/session.service';
import { SocialLoginComponent } from '../../accounts/shared/social-login/social-login.component';
import { UserProvider } from '../../core/users/user-provider';
import { InformationPages } from '../../help/shared/information-pages.service';
import { AppWindow } from '../../platform/app-window';
import { Form } from '../../ui/form';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { ApiSettings } from '../api-settings';

/** Gives up being a Drovante, or the whole account. Only whoever proves that it is theirs can do either. */
@Component({
  selector: 'delete-account',
  imports: [IonButton, IonSpinner, NickTextComponent, SocialLoginComponent, TextFieldComponent, TranslatePipe],
  templateUrl: './delete-account.component.html',
  styleUrl: '../panel-form.css',
})
export class DeleteAccountComponent {
  private readonly api = inject(ApiSettings);
  private readonly user = inject(UserProvider);
  private readonly session = inject(Session);
  private readonly window = inject(AppWindow);
  protected readonly pages = inject(InformationPages);
  protected readonly account = this.user.currentUser;
  protected readonly form = new Form();

  readonly what = input.required<'drovante' | 'account'>();
  /** Everything is to go, and not the Drovante alone. */
  readonly wantsAll = output();
  protected readonly isWhole = computed(() => this.what() === 'account');
  protected readonly password = signal('');
  /** Of a sign-in at the provider, made for this screen. */
  protected readonly proof = signal<SocialProof | null>(null);

  protected delete(): Promise<void> {
    return this.form.submit(async (): Promise<Reply | void> => {
      const reply = await this.send().catch(async (error: unknown): Promise<Reply> => {
        // It may have happened, and only the answer was lost. An account that is gone ends the session by itself.
        await this.user.getMyAccountAndData().catch(() => undefined);
        if (this.isWhole() || this.account().is_drovante) throw error;
        return { status: 'ok' };
      });
      if (refuses(reply)) return reply;
      if (this.isWhole()) await this.session.forgetEverything();
      this.window.restart();
    });
  }

  private send() {
    const [withPassword, withProof] = this.isWhole()
      ? [this.api.deleteAccount, this.api.deleteAccountWithSocialMedia]
      : [this.api.deleteAccountDrovanteSettingsAndData, this.api.deleteAccountDrovanteSettingsAndDataWithSocialMedia];
    const proof = this.proof();
    if (!proof) return withPassword(this.password());
    // It counts once.
    return withProof(proof).finally(() => this.proof.set(null));
  }
}
