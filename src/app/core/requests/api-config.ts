import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { ServerConfig } from '@contract/replies';
import type { UiLanguage } from '@contract/words';
import { KeyValueStore } from '../storage/key-value-store';
import { accepted, ApiService } from './api.service';

/** The user's configuration on the server, and what the server tells about itself. */
@Service()
export class ApiConfig {
  private readonly api = inject(ApiService);
  private readonly storage = inject(KeyValueStore);

  getUserConfig = () => this.api.getAuthenticated<{ config: ServerConfig; email: string }>('/user/config/');
  updateConfig = (config: Partial<ServerConfig>) => this.api.putAuthenticated<Reply>('/user/config/', config).then(accepted);
  setUserConfig = (push: boolean, application_language: UiLanguage, country: string, city: string, street: string, zip: string) =>
    this.api.putAuthenticated<Reply>('/user/config/', { push, application_language, country, city, street, zip }).then(accepted);

  async getVersionNumber(): Promise<Reply> {
    return await this.storage.get('token') ? this.api.getAuthenticated('/version-number') : this.api.get('/version-number/');
  }
}
