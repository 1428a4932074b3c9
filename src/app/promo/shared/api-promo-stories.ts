import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { OwnPromoStory, PromoStoryReaction, StoryVotesReply } from '@contract/replies';
import { accepted, ApiService, query } from '../../core/requests/api.service';

/** The own promo stories with their reactions, and what somebody has seen of others'. */
@Service()
export class ApiPromoStories {
  private readonly api = inject(ApiService);

  getMyPromoStories = () => this.api.getAuthenticated<{ stories: OwnPromoStory[] }>('/my-account/promo-stories');
  deletePromoStory = (id: number) => this.api.deleteAuthenticated<Reply>(`/user-promo-story/${id}`).then(accepted);
  /** `deleted` counts the stories that could not be processed and were dropped. */
  doProcessingOfPromoStories = () => this.api.getAuthenticated<{ deleted: number }>('/user-promo-story/uploaded-processing');
  getProcessingStatesOfPromoStories = () => this.api.getAuthenticated<{ out: unknown[] }>('/user-promo-story/check-processing');

  setPromoStoryWatched = (id: number) => this.api.postAuthenticated<Reply>(`/user-promo-story/watched/${id}`).then(accepted);
  setPromoStoryVoted = (id: number) => this.api.postAuthenticated<Reply>(`/user-promo-story/voted/${id}`).then(accepted);
  checkVotedPromoStoryNotification = () => this.api.getAuthenticated<StoryVotesReply>('/user-promo-story/notification/');
  getPromoStoriesReactions = () => this.api.getAuthenticated<PromoStoryReaction[]>('/user-promo-story/reactions');
  getPromoStoriesReactionsPaginated = (page: number) =>
    this.api.getAuthenticated<PromoStoryReaction[]>(`/user-promo-story/reactions${query({ page })}`);
}
