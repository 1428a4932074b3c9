import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { SignInReply, SocialProof } from '@contract/replies';
import { answered, ApiService } from '../../core/requests/api.service';

/** Signing in, and other proofs of who somebody is. Refusals are answered as well: their texts belong beside the fields. */
@Service()
export class ApiLogin {
  private readonly api = inject(ApiService);

  /** `email` may hold a nick. */
  login = (record: { email: string; password: string; fcm_token: string | null; device_id: string | null }) =>
    this.api.post<SignInReply>('/login/', record);

  /** "validation": the address is not accepted. */
  passwordReset = (email: string) => this.api.post<Reply>('/password-recover/', { email }).then(answered);
  passwordResetConfirmation = (email: string, pin: string, password: string) =>
    this.api.post<Reply>('/password-recover/confirmation', { email, pin, password }).then(answered);
  /** "granted": the provider account may confirm the deletion. */
  authorizeDeleteBySocialMedia = (method: SocialProof['method'], userId: string, proof: string) =>
    this.api.postAuthenticated<Reply>('/delete/account/authorize-social/', { method, userId, proof }).then(reply => reply.status);
}
