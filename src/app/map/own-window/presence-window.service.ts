import { inject, Service, signal } from '@angular/core';
import { SocketChannel } from '../../core/events/socket-channel';
import { Refusal } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { type Coordinates, Geolocation, metresBetween } from '../../platform/geolocation';
import type { End } from '../../platform/listeners';
import { ApiUserLocation } from '../api-user-location';

/** Less than this is the measurement's own trembling, in metres. */
const MOVED = 10;
/** So long a place counts as the present one, in ms. */
const FRESH_MS = 60_000;

/** "2027-01-31 13:00:00" on the device's clock, or on that of a time zone: Swedes write dates so. */
const clockTime = (time: Date, timeZone?: string): string => time.toLocaleString('sv-SE', { timeZone });

/** When a clock there shows that. */
function momentOf(text: string, timeZone?: string): Date {
  const asUtc = (clock: string): number => Date.parse(`${clock.replace(' ', 'T')}Z`);
  const ahead = (time: number): number => asUtc(clockTime(new Date(time), timeZone)) - time;
  const time = asUtc(text);
  return new Date(time - ahead(time - ahead(time)));
}

/**
 * The time for which a Drovante shows where they are. Only while it is open does anything of their position leave the
 * device, and only the device that opened it follows them.
 */
@Service()
export class PresenceWindow {
  private readonly api = inject(ApiUserLocation);
  private readonly geolocation = inject(Geolocation);
  private readonly socket = inject(SocketChannel);
  private readonly storage = inject(KeyValueStore);
  private readonly own = inject(UserProvider).currentUser;
  private closing = 0;
  private stopFollowing: End = () => undefined;
  /** Where the others see them. */
  private sent: Coordinates | null = null;
  /** When `userCoords` were measured; 0 while they can't be found. */
  private measured = 0;

  /** When it ends; null while none is open. */
  readonly until = signal<Date | null>(null);
  /** The place of the profile, where the pin stands otherwise. */
  readonly myLocationTitle = signal('');
  /** As last measured. */
  readonly userCoords = signal<Coordinates | null>(null);

  constructor() {
    this.socket.on('user-location-changed', ({ id, latitude, longitude }) => {
      const isOurs = latitude === this.sent?.latitude && longitude === this.sent.longitude;
      // Another device of theirs has opened, moved or closed it.
      if (id === this.own().id && !isOurs) this.read().catch(() => undefined);
    });
    // What has become of it meanwhile went unheard.
    this.socket.onConnected(again => again && this.read().catch(() => undefined));
    // It ends with the session.
    this.own.subscribe(({ id }) => {
      if (!id) this.change(null);
    });
  }

  async read(): Promise<void> {
    const { latitude, longitude, location, timezone, valid_until_with_user_timezone: end } = await this.api.getUserPosition();
    const followed = await this.storage.get('followed_window');
    const isOurs = !!end && end === followed?.end;
    this.myLocationTitle.set(location ?? '');
    if (latitude == null || longitude == null || !end) return this.change(null);
    this.sent = { latitude, longitude };
    this.change(isOurs ? new Date(followed.until) : momentOf(end, timezone || undefined));
    if (this.until() && isOurs) this.follow();
    else this.stopFollowing();
  }

  /** Fails, and says why, when the device doesn't tell where it is. */
  async locate(): Promise<Coordinates> {
    this.measured = 0;
    const place = await this.geolocation.position().catch(() => {
      throw new Refusal({ message: 'nieMoznaUstalicPozycji' });
    });
    this.measured = Date.now();
    this.userCoords.set(place);
    this.report(place);
    return place;
  }

  /** Another end for one that is open, too: that needs no new place. */
  async open(until: Date): Promise<void> {
    const isFresh = Date.now() - this.measured < FRESH_MS;
    const place = isFresh ? this.userCoords()! : await this.locate().catch((error: unknown) => {
      if (this.until() && this.sent) return this.sent;
      throw error;
    });
    this.sent = place;
    const end = clockTime(until);
    await this.storage.set('followed_window', { end, until: until.getTime() });
    try {
      await this.api.setUserPosition({
        ...place,
        timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
        valid_until: clockTime(until, 'Europe/Warsaw'),
        valid_until_with_user_timezone: end,
      });
    } catch (error) {
      // It may be open, and only the answer was lost.
      await this.read().catch(() => undefined);
      throw error;
    }
    this.change(until);
    this.socket.emit('user-location-changed', place);
    this.follow();
  }

  async close(): Promise<void> {
    await this.api.deleteLocation();
    this.change(null);
  }

  private follow(): void {
    this.stopFollowing();
    this.stopFollowing = this.geolocation.watch(moved => this.report(moved), () => undefined);
  }

  private report(place: Coordinates): void {
    if (!this.until() || (this.sent && metresBetween(this.sent, place) < MOVED)) return;
    this.sent = place;
    this.socket.emit('user-location-changed', place);
  }

  private change(until: Date | null): void {
    clearTimeout(this.closing);
    const left = until ? until.getTime() - Date.now() : 0;
    this.until.set(left > 0 ? until : null);
    if (left > 0) this.closing = window.setTimeout(() => this.change(null), left);
    else this.stopFollowing();
  }
}
