import { inject, Service, signal } from '@angular/core';
import type { ProfileRecord } from '@contract/records';
import type { Gender, ShownPresence } from '@contract/words';
import { EventBus } from '../events/event-bus';
import { ApiProfile } from '../requests/api-profile';
import { KeyValueStore } from '../storage/key-value-store';

/** What can be asked of the server when neither memory nor storage knows it. */
interface Identity { user_id: number; is_drovante: boolean; user_status: ShownPresence }

/** Who the signed-in user is, answered without a request whenever possible. */
@Service()
export class GlobalVar {
  private readonly storage = inject(KeyValueStore);
  private readonly bus = inject(EventBus);
  private readonly profile = inject(ApiProfile);
  private readonly known: { [K in keyof Identity]?: Identity[K] | null } = {};
  private gender: Gender | null = null;
  private readonly dark = signal<boolean | null>(null);

  constructor() {
    void this.storage.get('dark_mode').then(stored => this.dark.update(dark => dark ?? stored));
  }

  getUserId = (): Promise<number | null> => this.find('user_id', user => user.id, null);

  /** Null when signed out. */
  setUserId(id: number | null): void {
    void this.keep('user_id', id);
  }

  getIsDrovante = (): Promise<boolean> => this.find('is_drovante', user => user.is_drovante ?? false, false);

  setIsDrovante(flag?: boolean | null): void {
    void this.setIsDrovantePromise(flag);
  }

  /** Ends when it is stored. */
  setIsDrovantePromise = (flag?: boolean | null): Promise<void> => this.keep('is_drovante', flag ?? false);

  getUserStatus = (): Promise<ShownPresence> => this.find('user_status', user => user.status_title ?? 'offline', 'offline');

  /** Whoever has changed it. The chosen one stays as it is while they are "taken". */
  setUserStatus(status: ShownPresence): void {
    void this.keep('user_status', status);
    this.bus.publish('my-account:status', status);
  }

  async getUserGender(): Promise<Gender | null> {
    const stored = this.gender || await this.storage.get('user_gender');
    return this.gender ||= stored;
  }

  setUserGender(gender: Gender): void {
    this.gender = gender;
    void this.storage.set('user_gender', gender);
  }

  /** A signal for templates; false until the stored value was read. */
  get isDarkMode(): boolean {
    return this.dark() ?? false;
  }

  set isDarkMode(dark: boolean) {
    this.dark.set(dark);
    void this.storage.set('dark_mode', dark);
  }

  /** The stored choice; null when there is none. */
  async getIsDarkMode(): Promise<boolean | null> {
    const before = this.dark();
    const stored = await this.storage.get('dark_mode');
    this.dark.update(dark => dark === before ? stored : dark);
    return stored;
  }

  private async find<K extends keyof Identity, D>(
    key: K, inProfile: (user: ProfileRecord) => Identity[K], otherwise: D,
  ): Promise<Identity[K] | D> {
    const stored = this.known[key] ?? await this.storage.get(key) as Identity[K] | null;
    // Whoever set it while the storage was read knows better.
    if (this.known[key] === undefined) this.known[key] = (stored ?? undefined) as (typeof this.known)[K];
    const known = this.known[key];
    if (known != null) return known;
    const token = await this.storage.get('token');
    if (!token) return otherwise;
    const value = inProfile((await this.profile.getProfileData()).user);
    // The session may have ended meanwhile, or another one begun.
    if (token === await this.storage.get('token')) await this.keep(key, value);
    return this.known[key] ?? otherwise;
  }

  private keep<K extends keyof Identity>(key: K, value: Identity[K] | null): Promise<void> {
    this.known[key] = value as (typeof this.known)[K];
    return this.storage.set(key, value as never);
  }
}
