import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { renewed } from '../../core/helpers/renewed';
import { ApiProfile } from '../../core/requests/api-profile';
import { isNobody } from '../../core/requests/api.service';
import { onUserChange } from '../../feed/shared/user-changes';

/** What the card that was tapped knows better than the profile. */
const OF_THE_CARD = ['path_cover', 'counter_promo_stories', 'is_unwatched_promo_story'] as const;

/** Completes the records of cards by the users' full profiles, once, and hands them to whoever shows these users. */
@Service()
export class FullProfiles {
  private readonly api = inject(ApiProfile);
  private readonly bus = inject(EventBus);
  private readonly database = inject(AppDatabase);
  /** The cache outlives the app's run, and with it prices and texts of long ago. */
  private readonly loadedInThisRun = new Set<number>();

  /** All of it can be shown, also while it is read again. */
  isComplete({ id, was_loaded }: UserRecord): boolean {
    return !!was_loaded && this.loadedInThisRun.has(id);
  }

  async load(card: UserRecord): Promise<UserRecord> {
    // What happens to them while the profile is on its way is newer.
    const changes: ((user: UserRecord) => UserRecord)[] = [];
    const end = onUserChange(this.bus, (id, change) => id === card.id && changes.push(change));
    const { user: profile } = await this.api.getProfileByUserId(card.id).catch((error: unknown) => {
      if (isNobody(error)) this.bus.publish('user:gone', card.id);
      throw error;
    }).finally(end);
    // Client and Drovante have a gallery each.
    const photos = profile.photos?.filter(({ drovante, client }) => profile.is_drovante ? drovante : client);
    const answered: UserRecord = { ...card, ...profile, photos, id: card.id, was_loaded: true, may_be_old: false };
    if (card.may_be_old) {
      for (const field of ['path', 'path_thumbnail'] as const) answered[field] = renewed(answered[field], Date.now());
    }
    for (const field of OF_THE_CARD) Object.assign(answered, card[field] !== undefined && { [field]: card[field] });
    const record = changes.reduce((user, change) => change(user), answered);
    this.loadedInThisRun.add(card.id);
    this.bus.publish('user:loaded', { ...record });
    void this.remember(record);
    return record;
  }

  private async remember(record: UserRecord): Promise<void> {
    await this.database.users.saveUserProfile(record);
    await this.database.updateUserDataInConnectionsModule(record);
  }
}
