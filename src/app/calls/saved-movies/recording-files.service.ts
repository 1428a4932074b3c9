import { inject, Service } from '@angular/core';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { Downloads } from '../../platform/downloads';
import { ENVIRONMENT } from '../../platform/environment';

/** The files of recorded calls, which open only for the two who held them. */
@Service()
export class RecordingFiles {
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private readonly downloads = inject(Downloads);

  async save(video: string): Promise<void> {
    await this.downloads.save(this.addressOf(video), video, await this.proof());
  }

  /** An address that this page can play. Revoke it afterwards. */
  async load(video: string): Promise<string> {
    const answer = await fetch(this.addressOf(video), { headers: await this.proof() });
    if (!answer.ok) throw new Error(`The recording can't be had: ${answer.status}`);
    return URL.createObjectURL(await answer.blob());
  }

  /** The server leaves out the ending of the name. */
  private addressOf(video: string): string {
    const address = new URL(this.environment.apiServerURL);
    address.port = this.environment.filePort.slice(1);
    address.pathname = `/uploads/${encodeURIComponent(video.replace('.webm', ''))}`;
    return address.href;
  }

  private async proof(): Promise<{ Authorization: string }> {
    return { Authorization: `Bearer ${await this.storage.get('token')}` };
  }
}
