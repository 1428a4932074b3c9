import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { CounterReply, SocialProof } from '@contract/replies';
import { accepted, answered, ApiService } from '../core/requests/api.service';

/** What the settings change of an account, beside its profile and its configuration. */
@Service()
export class ApiSettings {
  private readonly api = inject(ApiService);

  // These answer refusals as well: their texts belong beside the fields of the form.
  changeEmail = (email: string) => this.ask('/change-email/', { email });
  changePassword = (record: { current: string; new: string; replayNew: string } & Partial<SocialProof>) => this.ask('/change-password/', record);
  /** "not_unique": taken. "error": no more changes are allowed. */
  changeNick = (nick: string) => this.ask('/user/change-nick/', { nick });
  /** `errors.password`: the password is wrong. */
  deleteAccount = (password: string) => this.ask('/delete/account/client/', { password });
  deleteAccountWithSocialMedia = (proof: SocialProof) => this.ask('/delete/account/client/', proof);
  deleteAccountDrovanteSettingsAndData = (password: string) => this.ask('/delete/account/drovante-settings/', { password });
  deleteAccountDrovanteSettingsAndDataWithSocialMedia = (proof: SocialProof) => this.ask('/delete/account/drovante-settings/', proof);

  clearSearchHistory = () => this.ask('/user/finder/clear').then(accepted);
  clearNotificationsHistory = () => this.ask('/user/notification/clear').then(accepted);
  clearCallHistory = () => this.ask('/user/notification/connection-history/clear').then(accepted);

  getAffiliatesCounter = () => this.api.getAuthenticated<CounterReply>('/user/profile/affiliates').then(reply => reply.counter);

  private ask(path: string, body?: object): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(path, body).then(answered);
  }
}
