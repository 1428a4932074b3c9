import { inject, Service, signal } from '@angular/core';
import { SocketChannel } from '../../core/events/socket-channel';
import { Refusal } from '../../core/requests/api.service';
import { ApiUserLocation } from '../../core/requests/api-user-location';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { type Coordinates, Geolocation, metresBetween } from '../../platform/geolocation';
import type { End } from '../../platform/listeners';

/** Less than this is the measurement's own trembling, in metres. */
const MOVED = 10;

/** "2027-01-31 13:00:00" on the device's clock, or on that of a time zone: Swedes write dates so. */
const clockTime = (time: Date, timeZone?: string): string => time.toLocaleString('sv-SE', { timeZone });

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
  private sent: Coordinates | null = null;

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
    this.socket.connected$.subscribe(again => again && this.read().catch(() => undefined));
    // It ends with the session.
    this.own.subscribe(({ id }) => {
      if (!id) this.change(null);
    });
  }

  async read(): Promise<void> {
    const { latitude, location, valid_until_with_user_timezone: end } = await this.api.getUserPosition();
    this.myLocationTitle.set(location ?? '');
    this.change(latitude !== null && end ? new Date(end.replace(' ', 'T')) : null);
    const isOurs = end === await this.storage.get('followed_window');
    if (this.until() && isOurs) this.follow();
    else this.stopFollowing();
  }

  /** Fails, and says why, when the device doesn't tell where it is. */
  async locate(): Promise<Coordinates> {
    const place = await this.geolocation.position().catch(() => {
      throw new Refusal({ message: 'nieMoznaUstalicPozycji' });
    });
    this.userCoords.set(place);
    this.report(place);
    return place;
  }

  async open(until: Date): Promise<void> {
    const place = this.userCoords() ?? await this.locate();
    this.sent = place;
    await this.storage.set('followed_window', clockTime(until));
    try {
      await this.api.setUserPosition({
        ...place,
        timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
        valid_until: clockTime(until, 'Europe/Warsaw'),
        valid_until_with_user_timezone: clockTime(until),
      });
    } catch (error) {
      // It may be open, and only the answer was lost.
      await this.read().catch(() => undefined);
      throw error;
    }
    this.change(until);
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
