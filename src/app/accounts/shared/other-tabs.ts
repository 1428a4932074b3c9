import { Service } from '@angular/core';

/** The browser's other tabs with this app. They share its storage, and so its signed-in user. */
@Service()
export class OtherTabs {
  private readonly channel = new BroadcastChannel('drovo-user');

  /** Somebody has signed in or out here. */
  tellOfUser(): void {
    this.channel.postMessage(null);
  }

  onOtherUser(handler: () => void): void {
    this.channel.onmessage = handler;
  }
}
