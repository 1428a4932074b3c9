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

  async save(video: string): Promise<void> {
    const address = this.addressOf(video);
    await this.downloads.save(address, video, await this.api.proof(address));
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
