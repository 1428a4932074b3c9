import { inject, Service } from '@angular/core';
import type { FastReply, Reply, SearchParams, UserRecord } from '@contract/records';
import type {
  BlockedReply, CounterReply, OwnPromoStory, PositionReply, PromoStoryReaction, ShareReply, ShareVideoReply, SocialProof, StoryVotesReply,
} from '@contract/replies';
import { type Presence, presenceWord, type ShownPresence } from '@contract/words';
import { accepted, answered, ApiService, query, Refusal } from './api.service';

/** The `status` of a user's record is their presence. */
function found(reply: UserRecord): UserRecord {
  if (!reply.id) throw new Refusal(reply);
  return reply;
}

/** Requests about the own account area. `UserProvider` offers them all. */
@Service()
export class ApiAccount {
  protected readonly api = inject(ApiService);

  // Account and settings
  /** "taken" during a call or a job. */
  getStatusOfMyAccount = () => this.api.getAuthenticated<{ status: ShownPresence }>('/status/my-account').then(reply => presenceWord(reply.status));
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
  updateUserStatusCounter = (status: Presence) => this.tell('/user/status/counter', { user_status: status });
  /** True: the verification is free of charge. */
  checkFreeVerify = () => this.api.getAuthenticated<{ status: boolean }>('/user/verify/check/').then(reply => reply.status);
  updateUserChatIsReloaded = () => this.tell('/chat/reloaded');
  clearSearchHistory = () => this.tell('/user/finder/clear');
  clearNotificationsHistory = () => this.tell('/user/notification/clear');
  clearCallHistory = () => this.tell('/user/notification/connection-history/clear');
  checkIsBlocked = () => this.api.getAuthenticated<BlockedReply>('/user/blocked/check');
  /** Where the map opens before the own position is known; `locale` is a language tag such as "pl-PL". */
  getCoordinatesByLanguage = (locale: string) => this.api.getAuthenticated<PositionReply>(`/place/${encodeURIComponent(locale)}`);
  switchHotUsersListingToSearch = (id: number) =>
    this.api.postAuthenticated<Reply & { search: SearchParams }>(`/users-listing/search-hot-switch${query({ id })}`).then(accepted);

  // Activity
  sendActivityPing = () => this.api.getAuthenticated<Reply>('/user/profile/ping').then(accepted);
  saveActivity = (record: { action: Activity }) => this.tell('/user/activity/', record);

  // Codes and links to share
  qr = () => this.api.getAuthenticated<{ qr: string }>('/qr/');
  qrUser = (hash: string) => this.api.getAuthenticated<UserRecord>(`/qr/user/${encodeURIComponent(hash)}`).then(found);
  qrUserDeepLink = (hash: string) => this.api.postAuthenticated<UserRecord>('/qr/user/deep-link', { hash }).then(found);
  shareProfileLink = () => this.api.getAuthenticated<ShareReply>('/share/').then(reply => reply.url);
  shareMyProfile = () => this.api.getAuthenticated<ShareReply>('/share/my-profile');
  shareProfile = (userId: number) => this.api.getAuthenticated<ShareReply>(`/share/profile/${userId}`);
  sharePromoVideo = () => this.api.getAuthenticated<ShareVideoReply>('/share/promo-video');
  sharePromoVideoInstagram = () => this.api.getAuthenticated<ShareVideoReply>('/share/promo-video-instagram');

  // Marks of a call that is being set up
  setPendingIncomingConnection = (userId: number) => this.tell(`/user/status/pre-call/${userId}`);
  setPendingIncomingConnectionCancel = (userId: number) => this.tell(`/user/status/pre-call/cancel/${userId}`);
  /** "canceled": the other side has given up. */
  checkConnectionDisconnection = (userId: number) => this.api.postAuthenticated<Reply>(`/disconnect/check/${userId}`).then(answered);

  // Processing of the promo video
  promoVideoSetBeforeProcessing = () => this.tell('/promo/video/processing/before');
  promoVideoProcessing = () => this.tell('/promo/video/processing/uploading');
  promoVideoProcessingInstagram = () => this.tell('/promo/video/processing/uploading-instagram');
  /** "ready" when it is done. */
  checkIfPromoVideoIsProcessing = () => this.api.getAuthenticated<Reply>('/user/profile/promo/video/check').then(reply => reply.status);

  // Promo stories
  getMyPromoStories = () => this.api.getAuthenticated<{ stories: OwnPromoStory[] }>('/my-account/promo-stories');
  deletePromoStory = (id: number) => this.api.deleteAuthenticated<Reply>(`/user-promo-story/${id}`).then(accepted);
  /** `deleted` counts the stories that could not be processed and were dropped. */
  doProcessingOfPromoStories = () => this.api.getAuthenticated<{ deleted: number }>('/user-promo-story/uploaded-processing');
  getProcessingStatesOfPromoStories = () => this.api.getAuthenticated<{ out: unknown[] }>('/user-promo-story/check-processing');
  setPromoStoryWatched = (id: number) => this.tell(`/user-promo-story/watched/${id}`);
  setPromoStoryVoted = (id: number) => this.tell(`/user-promo-story/voted/${id}`);
  checkVotedPromoStoryNotification = () => this.api.getAuthenticated<StoryVotesReply>('/user-promo-story/notification/');
  getPromoStoriesReactions = () => this.api.getAuthenticated<PromoStoryReaction[]>('/user-promo-story/reactions');
  getPromoStoriesReactionsPaginated = (page: number) =>
    this.api.getAuthenticated<PromoStoryReaction[]>(`/user-promo-story/reactions${query({ page })}`);
  getPromoStoriesFastReplyConfiguration = () => this.api.getAuthenticated<FastReply>('/user-promo-story/fast-reply');
  editFastReply = (texts: FastReply) => this.tell('/user-promo-story/fast-reply-edit', texts);
  setFastReplySent = (userId: number) => this.tell(`/user-promo-story/fast-reply/${userId}`);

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
