import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { BlockedReply, CounterReply, SocialProof } from '@contract/replies';
import { accepted, answered, ApiService } from './api.service';

/** Requests about the own account area. `UserProvider` offers them all. */
@Service()
export class ApiAccount {
  protected readonly api = inject(ApiService);

  // Account and settings
  /** Answers a refusal as well, like the two of the password: their texts belong beside the fields. */
  changeEmail = (email: string) => this.api.postAuthenticated<Reply>('/change-email/', { email }).then(answered);
  /** "granted": the provider account may confirm the deletion. */
  authorizeDeleteBySocialMedia = (method: SocialProof['method'], userId: string, proof: string) =>
    this.api.postAuthenticated<Reply>('/delete/account/authorize-social/', { method, userId, proof }).then(reply => reply.status);
  /** "validation": the address is not accepted. */
  passwordReset = (email: string) => this.api.post<Reply>('/password-recover/', { email }).then(answered);
  passwordResetConfirmation = (email: string, pin: string, password: string) =>
    this.api.post<Reply>('/password-recover/confirmation', { email, pin, password }).then(answered);
  setDecisionInMyAccount = () => this.tell('/user/profile/decision');
  publishDrovanteProfile = () => this.tell('/user/profile/publish');
  getAffiliatesCounter = () => this.count('/user/profile/affiliates');
  setTimezone = (timezone: string) => this.tell('/user/config/timezone', { timezone });
  /** True: the verification is free of charge. */
  checkFreeVerify = () => this.api.getAuthenticated<{ status: boolean }>('/user/verify/check/').then(reply => reply.status);
  clearSearchHistory = () => this.tell('/user/finder/clear');
  clearNotificationsHistory = () => this.tell('/user/notification/clear');
  clearCallHistory = () => this.tell('/user/notification/connection-history/clear');
  checkIsBlocked = () => this.api.getAuthenticated<BlockedReply>('/user/blocked/check');

  // Activity
  sendActivityPing = () => this.api.getAuthenticated<Reply>('/user/profile/ping').then(accepted);
  saveActivity = (record: { action: Activity }) => this.tell('/user/activity/', record);

  // Marks of a call that is being set up

  // Answers to promo stories

  private tell(path: string, body?: object): Promise<Reply> {
    return this.api.postAuthenticated<Reply>(path, body).then(accepted);
  }

  private count(path: string): Promise<number> {
    return this.api.getAuthenticated<CounterReply>(path).then(reply => reply.counter);
  }
}

export type Activity =
  | 'enter_all_notifications' | 'enter_chat' | 'enter_map' | 'enter_my_account' | 'enter_ranking' | 'enter_earnings'
  | 'play_promo_video' | 'play_promo_video_swipe_up' | 'play_promo_video_swipe_down';
