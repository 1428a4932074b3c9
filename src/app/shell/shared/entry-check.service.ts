import { inject, Service } from '@angular/core';
import { UserProvider } from '../../core/users/user-provider';
import { ENVIRONMENT } from '../../platform/environment';
import { Covers } from './covers.service';
import { needsUpdate } from './update-rule';

/** What the own account asks for before the app opens, at a start as after signing in. */
@Service()
export class EntryCheck {
  private readonly version = inject(ENVIRONMENT).appVersion;
  private readonly user = inject(UserProvider).currentUser;
  private readonly covers = inject(Covers);

  /** Shows a card that waits to be read. Answers what keeps the app closed. */
  obstacle(): 'break' | 'update' | null {
    const { abuseShow, warningShow, technicalBreak, version } = this.user();
    if (abuseShow || warningShow) this.covers.showAbuseContent('yellow-card');
    if (technicalBreak) return 'break';
    return needsUpdate(this.version, version) ? 'update' : null;
  }
}
