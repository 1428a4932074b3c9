import { Service } from '@angular/core';
import { Network as NativeNetwork } from '@capacitor/network';
import { type End, Listeners } from './listeners';

/** Whether the device has a network. */
@Service()
export class Network {
  private readonly listeners = new Listeners<{ connect: void; disconnect: void }>();
  private online = navigator.onLine;

  constructor() {
    NativeNetwork.addListener('networkStatusChange', ({ connected }) => {
      if (connected === this.online) return;
      this.online = connected;
      this.listeners.deliver(connected ? 'connect' : 'disconnect', undefined);
    }).catch(() => undefined);
  }

  /** A connection of unknown type counts. */
  isOnline(): Promise<boolean> {
    return NativeNetwork.getStatus().then(({ connected }) => connected, () => navigator.onLine);
  }

  onConnect(handler: () => void): End {
    return this.listeners.add('connect', handler);
  }

  onDisconnect(handler: () => void): End {
    return this.listeners.add('disconnect', handler);
  }
}
