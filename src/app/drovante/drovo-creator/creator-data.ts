import { computed, inject, Injectable, signal } from '@angular/core';
import type { OwnAccount } from '@contract/records';
import type { Gender } from '@contract/words';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { DrovanteProfile } from '../shared/drovante-profile.service';
import { hasBasicData, isAdult } from '../shared/profile-rules';

/** What somebody enters in the creator. It shows at once, and each change is saved by itself. */
@Injectable()
export class CreatorData {
  private readonly saves = inject(OwnProfile);
  private readonly drovante = inject(DrovanteProfile);
  private readonly user = inject(UserProvider).currentUser;
  private readonly globalVar = inject(GlobalVar);
  private readonly toasts = inject(Toasts);

  /**
   * All of it goes out again once a change has failed, and before the profile is published: the server may not have taken it,
   * or have deleted it for somebody who wanted to leave and then stayed.
   */
  private readonly entered = signal<Partial<OwnAccount>>({});
  private hasFailed = false;
  readonly profile = computed((): OwnAccount => ({ ...this.user(), ...this.entered() }));
  /** Everybody thinks of it anew, also who has told one before. */
  readonly price = signal(0);
  /** Who hasn't told theirs yet counts as "unisex". */
  readonly gender = computed((): Gender | '' => {
    const { gender } = this.user();
    return this.entered().gender ?? (gender && gender !== 'unisex' ? gender : '');
  });

  readonly isTooYoung = computed(() => !!this.profile().birth_date && !isAdult(this.profile().birth_date));
  /** Only who came with a social account is asked for the gender. */
  private readonly hasGender = computed(() => !this.profile().is_from_social_media || !!this.gender());
  readonly isPersonKnown = computed(() => isAdult(this.profile().birth_date) && this.hasGender());
  readonly isComplete = computed(() => hasBasicData({ ...this.profile(), price: this.price() }) && this.hasGender());

  /** What has to be told, and an earlier visit has left, counts as entered. */
  begin(): void {
    const { location, geocode, birth_date } = this.user();
    this.entered.set({ location, geocode, birth_date });
  }

  async save(fields: Partial<OwnAccount>): Promise<void> {
    this.entered.update(before => ({ ...before, ...fields }));
    try {
      await this.saves.save(fields);
      if (!this.hasFailed) return;
      this.hasFailed = false;
      await this.saveAll();
    } catch (error) {
      this.hasFailed = true;
      await this.toasts.failure(error);
    }
  }

  savePrice(price: number): void {
    this.price.set(price);
    void this.save({ price, price_per_minute: price / 60 });
  }

  saveBirthDate(birth_date: string): void {
    void this.save({ birth_date });
    if (this.isTooYoung()) void this.toasts.show('ProszeZmienicWiek', TOAST_MS.success);
  }

  saveGender(gender: Gender | ''): void {
    if (!gender) return;
    this.globalVar.setUserGender(gender);
    void this.save({ gender });
  }

  /** Over when the server has everything. What another device has published meanwhile holds. */
  async saveAll(): Promise<void> {
    if (!await this.drovante.isPublished()) await this.saves.save(this.entered());
  }
}
