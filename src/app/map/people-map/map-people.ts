import { signal } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { MapBounds, MapMarker } from '@contract/replies';

/** `ids` are those whom the map has already. */
export type AskForPeople = (ids: number[], ...bounds: [lat0: number, lng0: number, lat1: number, lng1: number]) => Promise<{ users: MapMarker[] }>;

/** Who comes from elsewhere is there before the map's own answers tell where they are. */
export type PlacedUser = MapMarker & { id: number; isFromElsewhere?: boolean };

/**
 * The people in view, one pin for each. One request is on its way at a time; whoever moved on meanwhile then gets the
 * latest view.
 */
export class MapPeople {
  readonly usermarkers = signal<readonly PlacedUser[]>([]);
  readonly isPendingRequest = signal(false);
  private next: { view: MapBounds; anew: boolean } | null = null;

  constructor(private readonly ask: AskForPeople) {}

  /** Fails when nobody answers; what is shown stays then. With `anew` those are asked for, too, who are shown. */
  async load(view: MapBounds, anew = false): Promise<void> {
    this.next = { view, anew: anew || !!this.next?.anew };
    if (this.isPendingRequest()) return;
    this.isPendingRequest.set(true);
    try {
      while (this.next) {
        const { view, anew } = this.next;
        this.next = null;
        if (!this.usermarkers().every(isIn(view))) this.usermarkers.update(markers => markers.filter(isIn(view)));
        const ids = anew ? [] : this.usermarkers().filter(({ isFromElsewhere }) => !isFromElsewhere).map(({ id }) => id);
        const { users } = await this.ask(ids, view.lat0, view.lng0, view.lat1, view.lng1);
        if (anew) this.clear();
        this.add(users);
      }
    } finally {
      this.next = null;
      this.isPendingRequest.set(false);
    }
  }

  /** A newer record takes the place of the one before. */
  add(markers: readonly MapMarker[], isFromElsewhere = false): void {
    // The map would draw itself anew.
    if (!markers.length) return;
    const added = markers.map(marker => ({ ...marker, id: marker.user.id, isFromElsewhere }));
    this.usermarkers.update(known => [...new Map([...known, ...added].map(marker => [marker.id, marker])).values()]);
  }

  clear(): void {
    this.usermarkers.set([]);
  }

  change(id: number, change: (marker: PlacedUser) => PlacedUser): void {
    if (!this.usermarkers().some(marker => marker.id === id)) return;
    this.usermarkers.update(markers => markers.map(marker => marker.id === id ? change(marker) : marker));
  }

  changeUser(id: number, change: (user: UserRecord) => UserRecord): void {
    this.change(id, marker => ({ ...marker, user: { ...marker.user, ...change(marker.user) } }));
  }
}

const isIn = ({ lat0, lng0, lat1, lng1 }: MapBounds) => ({ latitude, longitude }: MapMarker): boolean =>
  latitude <= lat0 && latitude >= lat1 && longitude <= lng0 && longitude >= lng1;
