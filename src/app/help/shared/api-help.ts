import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { HelpTopic, PageReply } from '@contract/replies';
import { accepted, ApiError, ApiService } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { ENVIRONMENT } from '../../platform/environment';

@Service()
export class ApiHelp {
  private readonly api = inject(ApiService);
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);

  /** 1 terms, 2 privacy policy, 4 community guidelines. */
  getPageCMS = (page: number) => this.api.get<PageReply>(`/site/${page}`);
  /** In the interface language. */
  getHelpCentre = () => this.api.getAuthenticated<{ help_centres: HelpTopic[] }>('/help-centre/');

  /** Sends a picture or a video for the community page. The same file counts once, however often it is sent. */
  async sendToCommunity(file: Blob): Promise<void> {
    const body = new FormData();
    body.append('file', file);
    const headers = { Authorization: `Bearer ${await this.storage.get('token')}` };
    const path = '/api/upload/community/';
    const answer = await fetch(this.environment.uploadServerURL + path, { method: 'POST', headers, body });
    if (!answer.ok) throw new ApiError(answer.status, path);
    accepted(JSON.parse(await answer.text() || 'null') as Reply | null);
  }
}
