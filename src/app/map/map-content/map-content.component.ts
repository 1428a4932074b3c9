/*
 * Joins the map of people with the user's own presence window. Between enter and leave the map has
 * its markers, and a stored notification can move it to somebody and open their card. The view
 * also moves at the start, to a place for the device language, and whenever the own coordinates
 * change. The location button first tries to find the device and then opens a popup, unless the
 * location is refused or the page was left meanwhile.
 */
import { afterRenderEffect, Component, computed, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { locationOutline, scanOutline } from 'ionicons/icons';
import { Layers } from '../../core/panels/layers';
import { ApiUserFind } from '../../core/requests/api-user-find';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { Device } from '../../platform/device';
import { injectLater } from '../../platform/inject-later';
import { Permissions } from '../../platform/permissions';
import { Covers } from '../../shell/shared/covers.service';
import { ApiUserLocation } from '../api-user-location';
import { MapInfoPopupComponent } from '../map-info-popup/map-info-popup.component';
import { PresenceWindow } from '../own-window/presence-window.service';
import { PeopleMapComponent } from '../people-map/people-map.component';
import { PeopleOnMap } from '../shared/people-on-map.service';

/** A country; a house and its neighbours. */
const [COUNTRY_ZOOM, HOUSE_ZOOM] = [5, 17];

/** Everybody on the map, and for Drovantes the way to show where they are. */
@Component({
  selector: 'map-content',
  imports: [IonIcon, IonSpinner, MapInfoPopupComponent, PeopleMapComponent, TranslatePipe],
  templateUrl: './map-content.component.html',
  styleUrl: './map-content.component.css',
})
export class MapContentComponent {
  private readonly own = inject(UserProvider);
  private readonly api = inject(ApiUserLocation);
  private readonly device = inject(Device);
  private readonly permissions = inject(Permissions);
  private readonly storage = inject(KeyValueStore);
  private readonly layers = inject(Layers);
  private readonly covers = inject(Covers);
  private readonly window = inject(PresenceWindow);
  /**
   * Loaded by a dynamic import, so each use has to await it.
   */
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));
  private readonly map = viewChild.required(PeopleMapComponent);
  /**
   * Set by enter and leave; what finishes late checks it before it opens anything.
   */
  private readonly isShown = signal(false);

  protected readonly getMarkersForMap = inject(ApiUserFind).getMarkersForMap;
  /**
   * Zoom 3 gives 20, zoom 4 already 40.
   */
  protected readonly grid = (zoom: number): number => zoom < 4 ? 20 : 40;
  protected readonly isDrovante = computed(() => this.own.currentUser().is_drovante ?? false);
  protected readonly hasWindow = computed(() => !!this.window.until());
  protected readonly isLocating = signal(false);
  protected readonly areCardsOpen = signal(false);
  protected readonly icons = { locationOutline, scanOutline };

  constructor() {
    const people = inject(PeopleOnMap);
    effect(() => {
      // Read before the condition, so that it is tracked while the page is hidden too. As isShown
      // is tracked as well, something asked for earlier is picked up on entering.
      people.asked();
      if (this.isShown()) untracked(() => void this.jump());
    });
    // Coordinates known from before don't move the map; only a different object does, as the
    // comparison is by identity.
    const before = this.window.userCoords();
    afterRenderEffect(() => {
      const place = this.window.userCoords();
      // The map is a view child, which exists only after rendering. Untracked, so that signals
      // read inside show don't run this again.
      if (place && place !== before) untracked(() => this.map().show(place, HOUSE_ZOOM));
    });
    void this.begin();
  }

  /** Where most people of the own language are. */
  private async begin(): Promise<void> {
    // A failed request counts as no place, and the map is then not told to begin.
    const place = await this.api.getCoordinatesByLanguage(await this.device.language()).catch(() => null);
    const { latitude, longitude } = place ?? {};
    // Compared with null because 0 is a valid coordinate, on the equator or the prime meridian.
    if (latitude != null && longitude != null) this.map().begin({ latitude, longitude }, COUNTRY_ZOOM);
  }

  enter(): void {
    this.isShown.set(true);
    this.map().refreshMarkers();
    // A failed reading is ignored; the markers don't depend on it.
    if (this.isDrovante()) this.window.read().catch(() => undefined);
  }

  leave(): void {
    this.isShown.set(false);
    this.map().removeMarkers();
  }

  /** To somebody who has just shown where they are. */
  private async jump(): Promise<void> {
    // The stored entry is the whole message: without one, a run caused merely by entering ends
    // here.
    const extras = await this.storage.get('push_map_new_location');
    if (!extras) return;
    // Removed before the user is loaded, so that a later entry doesn't jump to the same place
    // again.
    void this.storage.remove('push_map_new_location');
    const { id, latitude, longitude } = extras;
    const place = { latitude: Number(latitude), longitude: Number(longitude) };
    this.map().show(place, HOUSE_ZOOM);
    // The map has moved by now. If the user can't be loaded, it stays at the place without a card.
    const user = await this.database().then(({ users }) => users.loadUserById(Number(id))).catch(() => null);
    if (user) this.map().openCards([user], place, HOUSE_ZOOM);
  }

  protected async showUpdateGpsBox(): Promise<void> {
    // A second tap while the device is being located does nothing.
    if (this.isLocating()) return;
    this.isLocating.set(true);
    const mayOpen = await this.refreshMyPosition();
    this.isLocating.set(false);
    // Locating can take a while, and the popup must not open over another page.
    if (!mayOpen || !this.isShown()) return;
    await this.layers.open('update-gps-position-popup',
      () => import('../update-gps-position-popup/update-gps-position-popup.component').then(m => m.UpdateGpsPositionPopupComponent), { host: 'tabs' });
  }

  /** False where the device may not tell it. Whoever has shown themselves can end that all the same, and waits for nothing. */
  private async refreshMyPosition(): Promise<boolean> {
    // The refusal matters only without a window; with one, the popup has to stay reachable so that
    // the window can be ended.
    if (!this.hasWindow() && await this.isRefused()) {
      void this.covers.explainPermission('location');
      return false;
    }
    // Failing to locate still gives true unless the permission is now denied, as after a refusal
    // in the prompt. A timeout with the permission granted therefore opens the popup.
    const located = this.window.locate().then(() => true, async () => !await this.isRefused());
    // With a window this answers at once while locating goes on; its failure is already handled
    // above, so nobody has to await it.
    return this.hasWindow() || located;
  }

  private async isRefused(): Promise<boolean> {
    // A state that can't be read counts as 'prompt', which isn't a refusal: locating is then tried
    // and decides.
    return await this.permissions.state('location').catch(() => 'prompt') === 'denied';
  }
}
