import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { LatestTap } from '../../core/events/latest-tap';
import { Layers } from '../../core/panels/layers';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { PromoPlayers } from '../../promo/shared/promo-players.service';

const LIST = 'messenger-history';
const nameOf = (id: number) => `conversation-${id}`;

/** Opens conversations, one at a time, and their list over whatever asks for them. */
@Service()
export class Conversations {
  private readonly layers = inject(Layers);
  private readonly taps = inject(LatestTap);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly promos = inject(PromoPlayers);
  /** Each conversation is a layer of its own, so that nothing of one gets into the next. */
  private opened: { name: string } | null = null;

  /** Over when it is closed. */
  async open(person: UserRecord | number, { isFromUserProfile = false } = {}): Promise<void> {
    const user = typeof person === 'number' ? null : person;
    const id = Number(user?.id ?? person);
    const opening = { name: nameOf(id) };
    if (this.opened?.name !== opening.name) this.close();
    // Back from a profile's conversation leads to that profile, which may lie beside its promo video.
    if (!isFromUserProfile) this.promos.close();
    this.opened = opening;
    // For the phone's native layer
    void this.nativeStore.set('module', 'chat');
    void this.nativeStore.set('receiverId', id);
    this.native.clearNotice(id);
    const load = () => import('../messenger-content/messenger-content.component').then(m => m.MessengerContentComponent);
    await this.layers.open(opening.name, () => this.taps.of(load), {
      host: 'tabs', kind: 'page',
      inputs: { receiverIdInput: id, receiverObjectInput: user, isFromUserProfile },
    });
    // Asked for once more, it stays open.
    if (this.opened !== opening) return;
    this.opened = null;
    void this.nativeStore.set('module', null);
    void this.nativeStore.set('receiverId', null);
  }

  isOpen(id: number): boolean {
    return this.opened?.name === nameOf(id);
  }

  close(): void {
    if (this.opened) this.layers.close(this.opened.name);
  }

  async openList(): Promise<void> {
    this.native.clearNotice('chat_messages');
    const load = () => import('../messenger-history/messenger-history.component').then(m => m.MessengerHistoryComponent);
    await this.layers.open(LIST, () => this.taps.of(load), { host: 'tabs', kind: 'page' });
  }
}
