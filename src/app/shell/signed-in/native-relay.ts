import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { UserProvider } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import type { NativeEvents } from '../../platform/native-events';
import { Toasts } from '../../ui/toasts';

type Relay = { [K in keyof NativeEvents]?: (payload: NativeEvents[K], bus: EventBus) => void };

/** What the phone's story recorder, payments and notices answer, as the topics that the rooms hear. */
const RELAY: Relay = {
  share_profile_show: (_, bus) => bus.publish('share:user-profile-show'),
  share_profile_show_deep_link: (_, bus) => bus.publish('share:user-profile-show-deep-link'),
  share_instagram_created: (_, bus) => bus.publish('my-profile:instagram-created'),
  app_drovante_video_twice: (_, bus) => bus.publish('app:drovante-video-twice'),
  closed_activity_video_recorder: (_, bus) => bus.publish('app:closed_activity_video_recorder'),
  show_loader_promo_stories: (record, bus) => bus.publish('app:show_loader_promo_stories', record),
  new_promo_stories: (record, bus) => bus.publish('app:new_promo_stories', record),
  payment_done_fondy: (_, bus) => bus.publish('app:payment_done_fondy'),
  payment_done: (_, bus) => bus.publish('app:payment_done'),
  canceled_connection: (record, bus) => record && bus.publish('app:handle-local-push-connection-canceled', record),
  in_person_messages: (record, bus) => record && bus.publish('app:handle-local-push-connection-in-person', record),
  connection_messages: (record, bus) => record && bus.publish('app:handle-local-push-connection-video', record),
  'blur-close-keyboard': (_, bus) => bus.publish('blur:close-keyboard'),
  click: (record, bus) => record && bus.publish('app:handle-local-push', record),
};

@Service()
export class NativeRelay implements RoomHandlers {
  private readonly native = inject(NativeBridge);
  private readonly bus = inject(EventBus);
  private readonly user = inject(UserProvider);
  private readonly toasts = inject(Toasts);

  start(): End {
    const subscriptions = new Subscriptions();
    for (const [event, tell] of Object.entries(RELAY) as [keyof NativeEvents, (payload: unknown, bus: EventBus) => void][]) {
      subscriptions.add(this.native.on(event, payload => tell(payload, this.bus)));
    }
    subscriptions.add(this.native.on('hide_loader_promo_stories', record => void this.storiesSent(record)));
    return () => subscriptions.end();
  }

  /** The recorded stories are on the server, which may have dropped some that it can't play. */
  private async storiesSent(record: NativeEvents['hide_loader_promo_stories']): Promise<void> {
    const { deleted } = await this.user.doProcessingOfPromoStories().catch(() => ({ deleted: 0 }));
    if (Number(deleted) > 0) {
      void this.toasts.show('niePrzeslanoPliku');
      this.bus.publish('my-promo-stories:reload');
    } else {
      this.bus.publish('app:remove_loader_promo_stories', record);
      this.bus.publish('app:hide_loader_promo_stories', record);
    }
  }
}
