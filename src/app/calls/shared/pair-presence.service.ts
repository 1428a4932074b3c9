import { inject, Service } from '@angular/core';
import type { UserStatusChange } from '@contract/events';
import type { ShownPresence } from '@contract/words';
import { SocketChannel } from '../../core/events/socket-channel';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { Device } from '../../platform/device';

export interface Side {
  id: number;
  /** The presence that they have chosen. */
  status?: ShownPresence | null;
}

/** Who has gone out of sight stays there whatever they do. */
export const isVisible = ({ status }: Side): boolean => status !== 'offline' && status !== 'ghost';

/** A connection changes how both are shown. Who keeps their presence is replaced by the other; null when both keep it. */
export function pairChange(first: Side, second: Side, status: 'taken' | 'free'): UserStatusChange | null {
  if (!isVisible(first) && !isVisible(second)) return null;
  return {
    user1: isVisible(first) ? first.id : second.id,
    user2: isVisible(second) ? second.id : first.id,
    status,
  };
}

/** The user and somebody else are taken by a connection, or free again. */
@Service()
export class PairPresence {
  private readonly user = inject(UserProvider);
  private readonly globalVar = inject(GlobalVar);
  private readonly device = inject(Device);
  private readonly socket = inject(SocketChannel);

  /** Who asks for a video connection names themselves first. */
  change(peer: Side, status: 'taken' | 'free', asks = false): void {
    const { id, status: chosen } = this.user.currentUser();
    const own = { id, status: chosen };
    const change = asks ? pairChange(own, peer, status) : pairChange(peer, own, status);
    if (change) this.socket.emit('user-status-change', change);
    if (isVisible(own)) this.globalVar.setUserStatus(status);
  }

  /** For want of the other one, who is free by now or will be by their own word. */
  freeMyself(): void {
    this.change(this.user.currentUser(), 'free');
  }

  /** The user's other devices show that a connection runs here, or show it no more. */
  async tellMyDevices(action: 'show' | 'hide'): Promise<void> {
    const [{ uuid }, caller] = await Promise.all([this.device.identity(), this.globalVar.getUserId()]);
    if (caller) this.socket.emit('publish-taken-status-to-my-devices', { uuid: `${uuid}`, action, caller });
  }
}
