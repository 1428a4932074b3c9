/*
 * Connects the app's "app:handle-push" event to the routes, so that a tapped notice is followed.
 */
import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import type { End } from '../../platform/listeners';
import { NoticeRoutes } from './notice-routes.service';

/** A tap on a notice leads to what it is about. */
@Service()
export class NotificationHandlers implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly routes = inject(NoticeRoutes);

  start(): End {
    // The subscription's End is passed to the caller, who has to keep it to stop listening.
    return this.bus.subscribe('app:handle-push', extras => void this.routes.follow(extras));
  }
}
