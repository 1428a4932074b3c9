import { inject, Service } from '@angular/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { type End, Subscriptions } from '../../platform/listeners';
import { Activity } from './activity';
import { AppCovers } from './app-covers';
import { NativeSession } from './native-session';
import { NetworkWatch } from './network-watch';
import { Notices } from './notices';
import { OwnData } from './own-data';
import { PushStart } from './push-start';
import { SharedProfile } from './shared-profile';

@Service()
export class ShellHandlers implements RoomHandlers {
  private readonly parts: RoomHandlers[] = [
    inject(Activity), inject(AppCovers), inject(Notices), inject(SharedProfile), inject(NativeSession),
    inject(NetworkWatch), inject(OwnData), inject(PushStart),
  ];

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(...this.parts.map(part => part.start()));
    return () => subscriptions.end();
  }
}
