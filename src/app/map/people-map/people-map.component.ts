import { afterNextRender, Component, computed, DestroyRef, effect, ElementRef, inject, Injector, input, output, signal, viewChild } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import type { MapBounds } from '@contract/replies';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { given } from '../../core/users/presence';
import { UserProvider } from '../../core/users/user-provider';
import type { CardHost } from '../../feed/shared/user-card/user-card.component';
import { onUserChange } from '../../feed/shared/user-changes';
import type { Coordinates } from '../../platform/geolocation';
import { Subscriptions } from '../../platform/listeners';
import { MapComponent, type MapPin, type MapRest } from '../../platform/map/map.component';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { Toasts } from '../../ui/toasts';
import { CardStripComponent } from '../card-strip/card-strip.component';
import { type AskForPeople, MapPeople } from './map-people';
import { pinLook, pinPicture } from './pin-look';

/**
 * People on a map, wherever they come from. Who is tapped shows their card at the foot; who comes, goes or moves does so
 * here, too. What a screen puts over the map stands inside.
 */
@Component({
  selector: 'people-map',
  imports: [CardStripComponent, FailurePanelComponent, IonSpinner, MapComponent, TranslatePipe],
  templateUrl: './people-map.component.html',
  styleUrl: './people-map.component.css',
})
export class PeopleMapComponent {
  readonly ask = input.required<AskForPeople>();
  readonly pageName = input.required<CardHost>();
  /** How long the map has to rest before it asks who is there, in ms. */
  readonly patience = input.required<number>();
  /** See `app-map`; at each zoom. */
  readonly grid = input.required<(zoom: number) => number>();
  readonly look = input(pinLook);
  readonly stripChange = output<boolean>();

  private readonly user = inject(UserProvider);
  private readonly own = this.user.currentUser;
  private readonly toasts = inject(Toasts);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly map = viewChild(MapComponent);
  private readonly top = viewChild<ElementRef<HTMLElement>>('top');
  private readonly strip = viewChild<CardStripComponent, ElementRef<HTMLElement>>(CardStripComponent, { read: ElementRef });
  private readonly people = new MapPeople((...query) => this.ask()(...query));
  /** Whose account was deleted meanwhile. */
  private readonly gone = signal<ReadonlySet<number>>(new Set());
  private readonly rest = signal<MapRest | null>(null);
  private idleTimer = 0;
  private isPlaced = false;

  protected readonly isMissing = signal(false);
  protected readonly isPendingRequest = this.people.isPendingRequest;
  protected readonly isModuleLoading = computed(() => !this.rest());
  protected readonly cells = computed(() => this.grid()(this.rest()?.zoom ?? Infinity));
  protected readonly clusterMarkersUsers = signal<readonly UserRecord[]>([]);
  private readonly selectedMarker = signal<number | null>(null);
  protected readonly pins = computed(() => this.people.usermarkers().flatMap(({ id, user, latitude, longitude }): MapPin[] => {
    if (this.hasLeft(id)) return [];
    const shown = user.owner ? { ...user, status_title: this.own().status_title ?? user.status_title } : user;
    return [{ id, title: user.nick, latitude, longitude, ...(id === this.selectedMarker() ? pinPicture('map_blue') : this.look()(shown)) }];
  }));

  constructor() {
    const bus = inject(EventBus);
    const socket = inject(SocketChannel);
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    subscriptions.add(
      onUserChange(bus, (id, change) => this.changeUser(id, change)),
      bus.subscribe('user:gone', id => this.gone.update(ids => new Set(ids).add(id))),
      bus.subscribe('user:stories-watched', id => this.changeUser(id, user => ({ ...user, is_unwatched_promo_story: 0 }))),
      // What has changed is to be seen.
      bus.subscribe('user:presence', ({ id }) => {
        if (id === this.selectedMarker()) this.selectedMarker.set(null);
      }),
      socket.on('user-location-changed', ({ id, latitude, longitude, active_gps }) => {
        if (latitude == null || longitude == null) return;
        this.people.change(id, marker => ({ ...marker, latitude, longitude, user: { ...marker.user, ...given({ active_gps }) } }));
      }),
      socket.onConnected(again => again && this.refreshMarkers()),
      () => clearTimeout(this.idleTimer),
    );
    socket.connect();
    effect(() => {
      const left = this.clusterMarkersUsers().filter(({ id }) => !this.hasLeft(id));
      if (left.length === this.clusterMarkersUsers().length) return;
      if (left.length) this.clusterMarkersUsers.set(left);
      else this.closeMarkerList();
    });
  }

  /** Opens there, unless it has been led elsewhere meanwhile. Who is there is asked for while the map is still being loaded. */
  begin({ latitude, longitude }: Coordinates, zoom: number): void {
    if (this.isPlaced) return;
    this.map()?.show({ latitude, longitude }, zoom);
    const { clientWidth, clientHeight } = this.element;
    // As at the equator: elsewhere the same height covers fewer degrees.
    const degrees = 360 / (512 * 2 ** zoom);
    const [high, wide] = [clientHeight / 2 * degrees, clientWidth / 2 * degrees];
    void this.load({ lat0: latitude + high, lng0: longitude + wide, lat1: latitude - high, lng1: longitude - wide });
  }

  /** Somebody moves it. While it is being loaded there is nothing to move, and they want to be led. */
  protected keepPlace(): void {
    this.isPlaced ||= !this.isModuleLoading();
  }

  /** Opens where all of them can be seen. Whose position is live, only the map's own answers tell. */
  beginWith(users: readonly UserRecord[]): void {
    this.people.add(users.flatMap(user => {
      const { nick, latitude, longitude } = user;
      return latitude == null || longitude == null ? [] : [{ latitude, longitude, user, 0: nick }];
    }), true);
    this.map()?.fit(this.people.usermarkers());
  }

  /** Between what lies over the map at the top and the cards at the foot. */
  show(position: Coordinates, zoom?: number): void {
    this.isPlaced = true;
    const height = (part?: ElementRef<HTMLElement>) => part?.nativeElement.offsetHeight ?? 0;
    this.map()?.show(position, zoom, (height(this.strip()) - height(this.top())) / 2);
  }

  /** Loads everybody again; those who are shown stay meanwhile. */
  refreshMarkers(): void {
    const view = this.rest()?.bounds;
    if (view) void this.load(view, true);
  }

  removeMarkers(): void {
    this.people.clear();
  }

  /** Shows their cards, with this place above them. */
  openCards(users: readonly UserRecord[], place?: Coordinates, zoom?: number): void {
    this.clusterMarkersUsers.set(users);
    this.stripChange.emit(true);
    if (place) afterNextRender(() => this.show(place, zoom), { injector: this.injector });
  }

  protected closeMarkerList(): void {
    this.selectedMarker.set(null);
    this.clusterMarkersUsers.set([]);
    this.stripChange.emit(false);
  }

  protected openPin(pin: MapPin): void {
    if (pin.id === this.own().id) return;
    this.selectedMarker.set(pin.id);
    this.openCards(this.usersOf([pin.id]), pin);
  }

  protected openGroup(pins: MapPin[]): void {
    this.openCards(this.usersOf(pins.map(({ id }) => id)), pins[0]);
  }

  private hasLeft(id: number): boolean {
    return this.user.isBlocked(id) || this.gone().has(id);
  }

  private usersOf(ids: number[]): UserRecord[] {
    return this.people.usermarkers().filter(({ id }) => ids.includes(id)).map(({ user }) => user);
  }

  protected settle(rest: MapRest): void {
    this.rest.set(rest);
    clearTimeout(this.idleTimer);
    this.idleTimer = window.setTimeout(() => void this.load(rest.bounds), this.patience());
  }

  private async load(view: MapBounds, anew = false): Promise<void> {
    try {
      await this.people.load(view, anew);
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  private changeUser(id: number, change: (user: UserRecord) => UserRecord): void {
    this.people.changeUser(id, change);
    if (this.clusterMarkersUsers().some(user => user.id === id)) {
      this.clusterMarkersUsers.update(users => users.map(user => user.id === id ? change(user) : user));
    }
  }
}
