import { inject, Service } from '@angular/core';
import type { BackFlag } from '../../core/back-button-options';
import { EventBus } from '../../core/event-bus';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import type { CloseTopic } from '../../core/overlays';
import type { RoomHandlers } from '../../core/room-handlers';
import type { Topics } from '../../core/topics';

/** What opens a panel of a room, with the flag and the topic by which Back closes it. */
const PANELS: [opens: keyof Topics, flag: BackFlag, closes: CloseTopic][] = [
  ['app:show-add-cash', 'bottomAddCash', 'app:close-add-cash'],
  ['app:chat', 'bottomContent', 'bottomContent:close'],
  ['app:show-messenger-history', 'chatHistory', 'app:hide-messenger-history'],
  ['app:open-chat-all', 'chatHistory', 'app:hide-messenger-history'],
  ['open-creator', 'bottomContent', 'bottomContent:close'],
  ['app:drovante-video', 'bottomContent', 'bottomContent:close'],
  ['promo-stories:play-user', 'promoStoriesPlayer', 'start-tabs:video-promo-horizontal-close'],
];

/** Says so when a room that was asked for something isn't built yet. It starts after all rooms and steps back for each that hears. */
@Service()
export class NotBuilt implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly layers = inject(Layers);

  start(): End {
    const subscriptions = new Subscriptions();
    const heard = this.bus.handlerCounts();
    for (const [topic, flag, closeTopic] of PANELS) {
      if (heard[topic]) continue;
      subscriptions.add(this.bus.subscribe(topic, () => void this.layers.open('not-built',
        () => import('../placeholder/placeholder.panel').then(m => m.PlaceholderPanelComponent),
        { flag, closeTopic, inputs: { topic, closeTopic } })));
    }
    return () => subscriptions.end();
  }
}
