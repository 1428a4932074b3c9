import { inject, Service } from '@angular/core';
import type { LanguageEntry, OwnAccount, ProfileRecord } from '@contract/records';
import type { AccountSide } from '@contract/replies';
import { ApiLanguage } from '../../core/requests/api-language';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiTags } from '../../core/requests/api-tags';
import { UserProvider } from '../../core/users/user-provider';

/** Changes of one's own profile go out one after the other, and show everywhere once they are accepted. */
@Service()
export class OwnProfile {
  private readonly profile = inject(ApiProfile);
  private readonly languages = inject(ApiLanguage);
  private readonly tags = inject(ApiTags);
  private readonly user = inject(UserProvider);
  private last: Promise<unknown> = Promise.resolve();

  /** Only these fields are sent. */
  save(fields: Partial<ProfileRecord>): Promise<void> {
    return this.change(fields, () => this.profile.updateProfile(fields));
  }

  saveLanguages(languages: LanguageEntry[], side: AccountSide): Promise<void> {
    return this.change({ languages }, () => this.languages.save(languages, side));
  }

  /** The first element holds the whole text. */
  saveTags(tags: string[]): Promise<void> {
    return this.change({ tags }, () => this.tags.save({ tags }));
  }

  private change(fields: Partial<OwnAccount>, send: () => Promise<unknown>): Promise<void> {
    const { id } = this.user.currentUser();
    return this.inTurn(async () => {
      // What waited for its turn isn't sent as whoever has signed in meanwhile.
      if (this.user.currentUser().id !== id) return;
      try {
        await send();
        if (this.user.currentUser().id === id) this.user.change(fields);
      } finally {
        // The backend derives others from them, such as the position from the location. Also after a failure: the change
        // may have arrived, and only the answer was lost.
        void this.user.getMyAccountAndData().catch(() => undefined);
      }
    });
  }

  /** What must not overtake a save that was begun before, nor be overtaken by a later one. */
  inTurn<T>(run: () => Promise<T>): Promise<T> {
    const done = this.last.then(run);
    this.last = done.catch(() => undefined);
    return done;
  }
}
