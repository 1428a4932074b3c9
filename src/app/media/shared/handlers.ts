import { inject, Service } from '@angular/core';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { type End, Subscriptions } from '../../platform/listeners';
import { PhotoUploads } from './photo-uploads.service';
import { Uploads } from './uploads.service';

@Service()
export class MediaHandlers implements RoomHandlers {
  private readonly uploads = inject(Uploads);
  private readonly photos = inject(PhotoUploads);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(this.uploads.start(), this.photos.start());
    return () => subscriptions.end();
  }
}
