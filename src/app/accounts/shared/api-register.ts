import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { DeviceAnnouncement, Registration, RegistrationReply, SocialRegistration, SocialReply } from '@contract/replies';
import { ApiService, query } from '../../core/requests/api.service';

/** Signing up. All answer refusals as well: their texts belong beside the fields. */
@Service()
export class ApiRegister {
  private readonly api = inject(ApiService);

  /** Nobody reads the answer. */
  announceDevice = (device: DeviceAnnouncement) => this.api.post<Reply>('/register/pre/', device);
  finalStep = (record: Registration) =>
    this.api.post<RegistrationReply>(`/register/${query({ lang: record.application_language })}`, record);
  social = (record: SocialRegistration) =>
    this.api.post<SocialReply>(`/register/social/${query({ lang: record.application_language })}`, record);
  /** `error` names the refused field: "nick" or "affiliate". */
  afterSocialSetNickAffiliate = (nick: string, affiliate: string) =>
    this.api.postAuthenticated<Reply>('/register/after-social/', { nick, affiliate });
}
