import { inject, Service, signal } from '@angular/core';
import { AppDatabase } from '../../core/database/app-database';
import type { VideoPlayerConfig } from '../../core/database/cached-records';

/** Whether promo videos fill the screen, with or without sound, and where their window lies: kept on this device. */
@Service()
export class PromoPlayerSettings {
  private readonly database = inject(AppDatabase);
  readonly current = signal<VideoPlayerConfig>({ fullScreen: true, mute: false });

  /** Another user or another tab may have changed them. */
  async load(): Promise<void> {
    this.current.set(await this.database.loadVideoPlayerConfig());
  }

  change(fields: Partial<VideoPlayerConfig>): void {
    this.current.update(settings => ({ ...settings, ...fields }));
    void this.database.saveVideoPlayerConfig(fields);
  }
}
