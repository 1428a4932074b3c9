import { inject, resource, Service } from '@angular/core';
import type { ServerConfig } from '@contract/replies';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { ApiConfig } from '../../core/requests/api-config';
import { UserProvider } from '../../core/users/user-provider';
import { Toasts } from '../../ui/toasts';

/** The user's configuration on the server: switches, and how the account came about. */
@Service()
export class Configuration {
  private readonly api = inject(ApiConfig);
  private readonly saves = inject(OwnProfile);
  private readonly user = inject(UserProvider);
  private readonly toasts = inject(Toasts);

  /** While saves are on their way: what the server has. */
  private saved: Partial<ServerConfig> = {};
  private waiting = 0;

  /** Screens that open read it again: another device may have changed it. */
  readonly current = resource({
    params: () => this.user.currentUser().id as number | undefined,
    loader: async () => (await this.api.getUserConfig()).config,
  });

  /** Sends this field alone, and shows it at once. What fails goes back once no other save is on its way, and is said. */
  async save<K extends keyof ServerConfig>(field: K, value: ServerConfig[K]): Promise<void> {
    if (!this.waiting++) this.saved = this.current.value()!;
    this.show({ [field]: value });
    try {
      await this.saves.inTurn(() => this.api.updateConfig({ [field]: value }));
      this.saved = { ...this.saved, [field]: value };
    } catch (error) {
      void this.toasts.failure(error);
    }
    if (!--this.waiting) this.show(this.saved);
  }

  private show(fields: Partial<ServerConfig>): void {
    this.current.update(config => config && { ...config, ...fields });
  }
}
