/*
 * Turns socket messages about other users into bus events, card changes and cache updates. start()
 * wires everything up and returns the end that undoes it, which also empties the shared card
 * listing. Presence has its own path through tellPresence, and a user who is gone is announced as
 * offline before being dropped from the cache, the promotions and the search results.
 */
import { inject, Service } from '@angular/core';
import type { UserStatusChange } from '@contract/events';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import type { PresenceUpdate } from '../../core/events/topics';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { Sounds } from '../../platform/sounds';
import { UsersListingService } from './users-listing.service';

/** Tells the whole app who came, went or moved. */
@Service()
export class FeedHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly globalVar = inject(GlobalVar);
  private readonly database = inject(AppDatabase);
  private readonly cards = inject(UsersListingService);
  private readonly user = inject(UserProvider);
  private readonly sounds = inject(Sounds);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.on('user-status-change', change => void this.tellPresence(change)),
      this.socket.on('user-location-changed', ({ id, latitude, longitude }) => {
        // Compared with null, so that a coordinate of 0 still counts; with only one of the two
        // present the card keeps its old place.
        if (latitude != null && longitude != null) this.cards.changeUser(id, user => ({ ...user, latitude, longitude }));
      }),
      this.socket.on('new_fast_message', () => {
        // Number() makes this an addition even if the counter holds text: "2" becomes 3, not "21".
        this.user.fastMessageCounter.set(Number(this.user.fastMessageCounter()) + 1);
        this.sounds.vibrate();
      }),
      this.bus.subscribe('user:gone', id => {
        this.bus.publish('user:presence', { id, status: 'offline', status_title: 'offline', active_now: false });
        void this.database.users.removeUser(id);
        const { promotionsListing, searchHotListing } = this.user;
        // New arrays are set instead of changing the old ones in place, since a signal doesn't
        // notify when it gets the same reference.
        promotionsListing.set(promotionsListing().filter(({ user }) => user.id !== id));
        searchHotListing.set({ ...searchHotListing(), users: searchHotListing().users?.filter(user => user.id !== id) });
      }),
      () => this.cards.listing.set([]),
    );
    return () => subscriptions.end();
  }

  /**
   * For user1 5, user2 9 and the status 'taken', both are published as taken, but only 5 also gets
   * active_now. Everyone's presence is published before the first await, so listeners don't wait
   * for the own id.
   */
  private async tellPresence({ user1, user2, status: sent }: UserStatusChange): Promise<void> {
    // Invisible users appear to everybody as offline; the status as sent is kept for the own
    // account further down.
    const status = sent === 'ghost' ? 'offline' : sent;
    // A set, so that a message naming the same user twice is told once.
    const ids = new Set([user1, user2]);
    for (const id of ids) {
      const update: PresenceUpdate = { id, status, status_title: status, last_login_at: { title: 'secondsAgo', value: 1 } };
      // The first is the one who did something; of the other party nothing more is known.
      if (id === user1) update.active_now = true;
      this.bus.publish('user:presence', update);
      // 'taken' changes only the title in the cache and leaves the stored status as it was; any
      // other value overwrites both.
      void this.database.users.updateUserDataById(id, status === 'taken' ? { status_title: status } : { status, status_title: status });
    }
    const ownId = await this.globalVar.getUserId();
    if (ownId && ids.has(ownId)) {
      // One's own devices hear the choice as it is: who is invisible knows it.
      this.globalVar.setUserStatus(sent);
    }
  }
}
