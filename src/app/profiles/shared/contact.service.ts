import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { PresenceReply } from '@contract/replies';
import { Calls } from '../../calls/shared/calls.service';
import { Conversations } from '../../chat/shared/conversations.service';
import { EventBus } from '../../core/events/event-bus';
import { LatestTap } from '../../core/events/latest-tap';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { isNobody } from '../../core/requests/api.service';
import { callButton, type Present } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import { injectLater } from '../../platform/inject-later';
import { Toasts } from '../../ui/toasts';

/** How others can be reached, and the ways to them from wherever they are shown. What fails is told here. */
@Service()
export class Contact {
  private readonly statuses = inject(ApiUserStatus);
  private readonly own = inject(UserProvider);
  private readonly calls = inject(Calls);
  private readonly conversations = inject(Conversations);
  private readonly taps = inject(LatestTap);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly jobs = injectLater(() => import('../../jobs/shared/jobs.service').then(m => m.Jobs));

  callButton(user: Present & Pick<UserRecord, 'id'>): ReturnType<typeof callButton> {
    return callButton(user, this.own.isBlocked(user.id));
  }

  /** Calls who can be called. Of the others it says why not, unless they have just become free. */
  async call(user: UserRecord): Promise<void> {
    if (this.callButton(user) === 'ready') return this.isOwn(user.id) ? undefined : this.calls.call(user);
    try {
      const reply = await this.ask(user.id);
      if (!reply) void this.toasts.show('uzytkownikNieIstnieje');
      else if (reply.blocked) void this.toasts.show('nieMoznaWykonacPolaczeniaUzytkownikZablokowany');
      else if (callButton(reply, false) !== 'ready') void this.toasts.show('uzytkownikJestTerazNiedostapny');
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  /** Asks a Drovante to come. */
  async meet(user: UserRecord): Promise<void> {
    const jobs = await this.taps.of(this.jobs);
    await jobs?.ask(user);
  }

  /** Over when the conversation is closed. */
  async write(person: UserRecord | number, options?: { isFromUserProfile: boolean }): Promise<void> {
    if (!this.isOwn(typeof person === 'number' ? person : person.id)) await this.conversations.open(person, options);
  }

  /** Whether they are there, as the backend knows it: every screen that shows them hears it. */
  refresh(id: number): void {
    this.ask(id).catch(() => undefined);
  }

  /** Null for somebody who doesn't exist any more. */
  private async ask(id: number): Promise<PresenceReply | null> {
    const reply = await this.statuses.getStatusByUserId(id).catch((error: unknown) => {
      if (!isNobody(error) || this.isOwn(id)) throw error;
      this.bus.publish('user:gone', id);
      return null;
    });
    if (!reply) return null;
    const { status, status_title, active_now, last_login_at } = reply;
    this.bus.publish('user:presence', { id, status, status_title, active_now, last_login_at });
    return reply;
  }

  /** One's own profile can be seen as others see it, but there is nobody to reach. */
  private isOwn(id: number): boolean {
    return id === this.own.currentUser().id;
  }
}
