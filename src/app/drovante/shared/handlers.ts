import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import type { End } from '../../platform/listeners';
import { DrovanteProfile } from './drovante-profile.service';

@Service()
export class DrovanteHandlers implements RoomHandlers {
  private readonly profile = inject(DrovanteProfile);
  private readonly bus = inject(EventBus);

  start(): End {
    return this.bus.subscribe('open-creator', () => void this.profile.open());
  }
}
