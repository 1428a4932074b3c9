import { inject, Service } from '@angular/core';
import { ownRoom } from '@contract/words';
import { OBSTACLES, obstacleTo } from '../../calls/shared/obstacle';
import { PairPresence } from '../../calls/shared/pair-presence.service';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { UserProvider } from '../../core/users/user-provider';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiInPerson } from './api-in-person';
import { ProfileCard } from './profile-card.service';

/** Asks a Drovante to come in person, for the screens that offer it. */
@Service()
export class InPersonRequest {
  private readonly own = inject(UserProvider);
  private readonly statuses = inject(ApiUserStatus);
  private readonly presence = inject(PairPresence);
  private readonly inPerson = inject(ApiInPerson);
  private readonly database = inject(AppDatabase);
  private readonly socket = inject(SocketChannel);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly card = inject(ProfileCard);

  /** Answers whether the request is on its way; when not, the user has been told why. */
  async drovantePerson(userId: number): Promise<boolean> {
    try {
      return await this.isPossible(userId) && await this.request(userId);
    } catch (error) {
      await this.toasts.failure(error);
      return false;
    }
  }

  private async isPossible(id: number): Promise<boolean> {
    if (id === this.own.currentUser().id) return false;
    const reply = await this.statuses.getStatusByUserId(id);
    const obstacle = obstacleTo('location', reply);
    if (obstacle === 'ownCall') {
      this.bus.publish('app:show-taken-status');
      return false;
    }
    if (obstacle === 'busy') {
      const { status, status_title } = reply;
      void this.database.users.changeUserStatusById(id, status, status_title);
      this.bus.publish('user:presence', { id, status, status_title });
    }
    return !obstacle || this.refuse(OBSTACLES[obstacle].text);
  }

  private async request(userId: number): Promise<boolean> {
    const { status, uuid } = await this.inPerson.prepareInPerson(userId);
    if (status !== 'ok') {
      this.bus.publish('user-card-change-distance', { id: userId, distance: null, distance_meters: null });
      return this.refuse('nieMoznaNawiazacPolaczenieZUzytkownikiem');
    }
    this.socket.emit('location-connection-start', { room: ownRoom(userId), caller: this.own.currentUser().id, receiver: userId, uuid });
    this.presence.change({ id: userId }, 'taken');
    this.bus.publish('start-location-client', userId);
    this.card.close();
    return true;
  }

  private refuse(text: string): false {
    void this.toasts.show(text, TOAST_MS.note);
    return false;
  }
}
