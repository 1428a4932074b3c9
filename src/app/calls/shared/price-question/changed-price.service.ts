import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { PresenceReply } from '@contract/replies';
import { inCents } from '@contract/words';
import { EventBus } from '../../../core/events/event-bus';
import { Overlays } from '../../../core/panels/overlays';
import { ApiProfile } from '../../../core/requests/api-profile';

/** Nobody pays another price than they have read. */
@Service()
export class ChangedPrice {
  private readonly overlays = inject(Overlays);
  private readonly bus = inject(EventBus);
  private readonly profiles = inject(ApiProfile);

  /** What they take now, in dollars an hour. Not every server tells it together with the presence. */
  async now({ price }: PresenceReply, { id, price_per_minute = 0 }: UserRecord): Promise<number> {
    return price ?? (await this.profiles.getProfileByUserId(id)).user.price ?? inCents(price_per_minute * 60) / 100;
  }

  /** To so many dollars an hour. The card may be older than the price. Who has seen none yet is not asked. */
  async agreesTo(price: number, { id, price_per_minute: shown }: UserRecord): Promise<boolean> {
    const price_per_minute = price / 60;
    const asked = price_per_minute.toFixed(2);
    if ((shown?.toFixed(2) ?? asked) === asked) return true;
    this.bus.publish('user:presence', { id, price_per_minute });
    return this.overlays.ask(() => import('./price-question.component').then(m => m.PriceQuestionComponent), { price: `$${asked}/min` });
  }
}
