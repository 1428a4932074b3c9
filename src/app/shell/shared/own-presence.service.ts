import { inject, Service } from '@angular/core';
import { ownRoom, type Presence, presenceWord, type ShownPresence } from '@contract/words';
import { Calls } from '../../calls/shared/calls.service';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { GlobalVar } from '../../core/users/global-var';
import { Covers } from './covers.service';

/** How the signed-in user is shown to others, and whether they can be called. */
@Service()
export class OwnPresence {
  private readonly api = inject(ApiUserStatus);
  private readonly globalVar = inject(GlobalVar);
  private readonly storage = inject(KeyValueStore);
  private readonly socket = inject(SocketChannel);
  private readonly covers = inject(Covers);
  private readonly calls = inject(Calls);

  /** Every device of the user hears what concerns them. */
  async join(changeStatus = false): Promise<void> {
    const id = await this.globalVar.getUserId();
    if (id) this.socket.emit('subscribe', { room: ownRoom(id), user: id, ...(changeStatus && { changeStatus }) });
  }

  /** Asks the backend; what this device remembers may be older than a job that runs. */
  async refresh(): Promise<ShownPresence> {
    const status = await this.api.getStatusOfMyAccount();
    this.globalVar.setUserStatus(status);
    if (status !== 'taken') void this.storage.set('user_status_title', status);
    return status;
  }

  /** After the network was away. */
  async joinAgain(): Promise<void> {
    await this.join();
    const status = await this.refresh().catch(() => null);
    if (status && status !== 'taken') await this.announce(status);
  }

  /**
   * The user's choice. It counts once the backend has it: fails, with the old one in force, when it doesn't take it.
   * Answers false when a connection runs, during which nothing can be chosen.
   */
  async choose(choice: Presence): Promise<boolean> {
    const status = presenceWord(choice);
    if (await this.api.getStatusOfMyAccount() === 'taken') {
      // Or here, where a call has come in meanwhile.
      if (!await this.calls.isBusy()) this.covers.showTaken();
      return false;
    }
    await this.api.setUserStatus(status);
    this.globalVar.setUserStatus(status);
    await this.storage.set('user_status_title', status);
    await this.announce(status);
    return true;
  }

  /** Tells the others' screens. */
  async announce(status: ShownPresence): Promise<void> {
    const id = await this.globalVar.getUserId();
    if (id) this.socket.emit('user-status-change', { user1: id, user2: id, status });
  }
}
