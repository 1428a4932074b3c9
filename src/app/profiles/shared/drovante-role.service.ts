import { inject, Service } from '@angular/core';
import type { ProfileRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { ApiProfile } from '../../core/requests/api-profile';
import { GlobalVar } from '../../core/users/global-var';
import { TOAST_MS, Toasts } from '../../ui/toasts';

const ADULT = 18;

type RoleFields = Pick<ProfileRecord, 'location' | 'price' | 'birth_date'>;

/** The text that names what a profile lacks to be a Drovante's; null when it lacks nothing. */
export function missingForDrovante({ location, price, birth_date }: RoleFields, year = new Date().getFullYear()): string | null {
  const noLocation = !location;
  const noPrice = !(Number(price) > 0);
  // Without a date nobody counts as grown up.
  const tooYoung = !(year - parseInt(birth_date ?? '') >= ADULT);
  if (tooYoung && !noLocation && !noPrice) return 'ProszeZmienicWiek';
  const missing = `${noLocation ? 'Lokalizacje' : ''}${noPrice ? 'Stawke' : ''}${tooYoung ? 'Wiek' : ''}`;
  return missing ? `ProszeUzupelnic${missing}` : null;
}

/** Whether the signed-in user may be booked, and the edits on which that depends. */
@Service()
export class DrovanteRole {
  private readonly profiles = inject(ApiProfile);
  private readonly globalVar = inject(GlobalVar);
  private readonly database = inject(AppDatabase);
  private readonly toasts = inject(Toasts);

  /** Switches the role on or off; answers the profile as it is then. */
  async canChangeIsDrovante(profile: ProfileRecord): Promise<ProfileRecord> {
    const missing = missingForDrovante(profile);
    if (!missing) return this.save(profile, { is_drovante: !profile.is_drovante });
    await this.toasts.show(missing, TOAST_MS.success);
    return profile;
  }

  /** Saves edited fields. Who gives up what the role needs gives up the role. */
  updateProfile(profile: ProfileRecord, edited: Partial<ProfileRecord>): Promise<ProfileRecord> {
    const concernsRole = 'price' in edited || 'location' in edited || 'birth_date' in edited;
    const losesRole = concernsRole && profile.is_drovante && missingForDrovante({ ...profile, ...edited });
    return this.save(profile, { ...edited, ...(losesRole && { is_drovante: false }) });
  }

  private async save(profile: ProfileRecord, fields: Partial<ProfileRecord>): Promise<ProfileRecord> {
    await this.profiles.updateProfile(fields);
    const saved = { ...profile, ...fields };
    if (fields.is_drovante !== undefined) this.globalVar.setIsDrovante(fields.is_drovante);
    await this.database.own.updateUserConfigContent(saved);
    return saved;
  }
}
