import { inject, Service } from '@angular/core';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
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
