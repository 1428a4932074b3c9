import { inject, Service } from '@angular/core';
import { ownRoom } from '@contract/words';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/event-bus';
import { GlobalVar } from '../../core/global-var';
import { tellPresence } from '../../core/presence';
import { ApiInPerson } from '../../core/requests/api-in-person';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { ApiWallet } from '../../core/requests/api-wallet';
import { SocketChannel } from '../../core/socket-channel';
import { UserProvider } from '../../core/user-provider';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ProfileCard } from './profile-card.service';

/** A job starts only with a dollar; promotional money counts. */
const LEAST_CENTS = 100;

/** Asks a Drovante to come in person, for the screens that offer it. */
@Service()
export class InPersonRequest {
  private readonly own = inject(UserProvider);
  private readonly globalVar = inject(GlobalVar);
  private readonly statuses = inject(ApiUserStatus);
  private readonly wallets = inject(ApiWallet);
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
    if (await this.own.getStatusOfMyAccount() === 'taken') {
      this.bus.publish('app:show-taken-status');
      return false;
    }
    if (id === await this.globalVar.getUserId()) return false;
    const { blocked, status, status_title } = await this.statuses.getStatusByUserId(id);
    if (blocked) return this.refuse('nieMoznaWykonacPolaczeniaUzytkownikZablokowany');
    // Who is in a call keeps the presence that they have chosen.
    if (!['online', 'free'].includes(status_title)) {
      void this.database.users.changeUserStatusById(id, status, status_title);
      tellPresence(this.bus, { id, status, status_title });
      return this.refuse('uzytkownikJestTerazNiedostapny');
    }
    const { value, value_promo } = (await this.wallets.getWallet()).wallet;
    return Math.round((value + (value_promo ?? 0)) * 100) >= LEAST_CENTS || this.refuse('wallet0value');
  }

  private async request(userId: number): Promise<boolean> {
    const { status, uuid } = await this.inPerson.prepareInPerson(userId);
    if (status !== 'ok') {
      this.bus.publish('user-card-change-distance', { id: userId, distance: null, distance_meters: null });
      return this.refuse('nieMoznaNawiazacPolaczenieZUzytkownikiem');
    }
    const ownId = (await this.globalVar.getUserId())!;
    this.socket.emit('location-connection-start', { room: ownRoom(userId), caller: ownId, receiver: userId, uuid });
    this.socket.emit('user-status-change', { user1: userId, user2: ownId, status: 'taken' });
    this.globalVar.setUserStatus('taken');
    this.bus.publish('start-location-client', userId);
    this.card.close();
    return true;
  }

  private refuse(text: string): false {
    void this.toasts.show(text, TOAST_MS.note);
    return false;
  }
}
