import { inject, Service } from '@angular/core';
import { ApiService } from '../../core/requests/api.service';
import { Downloads } from '../../platform/downloads';
import { ENVIRONMENT } from '../../platform/environment';

/** The files of recorded calls, which open only for the two who held them. */
@Service()
export class RecordingFiles {
  private readonly environment = inject(ENVIRONMENT);
  private readonly api = inject(ApiService);
  private readonly downloads = inject(Downloads);

  /** Calls are recorded under names without an ending, by which a device knows what opens them. */
  async download(video: string): Promise<File> {
    const address = this.addressOf(video);
    const name = /\.\w+$/.test(video) ? video : `${video}.webm`;
    return this.downloads.load(address, name, await this.api.proof(address));
  }

  /** An address that this page can play. Revoke it afterwards. */
  async load(video: string): Promise<string> {
    const address = this.addressOf(video);
    const answer = await fetch(address, { headers: await this.api.proof(address) });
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
}
