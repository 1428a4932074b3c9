import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { VerificationForm, VerificationPricesReply } from '@contract/replies';
import { accepted, answered, ApiService } from '../../core/requests/api.service';

/** Orders of the profile verification, and the code that arrives by post. */
@Service()
export class ApiVerify {
  private readonly api = inject(ApiService);

  getConfigurationOfVerificationProcess = () => this.api.getAuthenticated<VerificationPricesReply>('/configuration/verification');
  /** True: the verification is free of charge. */
  checkFreeVerify = () => this.api.getAuthenticated<{ status: boolean }>('/user/verify/check/').then(reply => reply.status);
  sendVerify = (form: VerificationForm) => this.api.postAuthenticated<Reply>('/user/verify/', order(form)).then(accepted);
  sendVerifyFree = (form: VerificationForm) => this.api.postAuthenticated<Reply>('/user/verify/free/', order(form)).then(accepted);
  /** Answers a refusal as well: its text belongs beside the code. */
  verifyCode = (code: string) => this.api.putAuthenticated<Reply>('/user/verify/', { code }).then(answered);
}

const order = ({ drovoStickerCounter, stickersSumValue, ...address }: VerificationForm) => ({
  country: address.country,
  city: address.city,
  street: address.street,
  zip: address.zip,
  name: address.name,
  stickers: String(drovoStickerCounter || 0),
  value: stickersSumValue,
  state: address.state,
  last_name: address.last_name,
  home_number: address.home_number,
  token: address.token,
});
