/*
 * Shows search results on the people map and keeps asking the server, with the same search
 * parameters, as the view changes. The users found so far are placed first and the map is fitted
 * to them; if a city was searched for, its coordinates are looked up and the map then moves there.
 */
import { afterNextRender, Component, computed, inject, input, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack, refreshOutline, searchOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { ApiUserFind } from '../../core/requests/api-user-find';
import type { AskForPeople } from '../people-map/map-people';
import { PeopleMapComponent } from '../people-map/people-map.component';
import type { FoundOnMap } from '../shared/search-map.service';

const [COUNTRY_ZOOM, CITY_ZOOM] = [3, 11];

/** The users of a search on a map, wherever one looks. */
@Component({
  selector: 'page-modal-map',
  imports: [IonIcon, PeopleMapComponent, TranslatePipe],
  templateUrl: './modal-map.page.html',
  styleUrl: './modal-map.page.css',
})
export class ModalMapPage {
  readonly found = input.required<FoundOnMap>();
  private readonly find = inject(ApiUserFind);
  private readonly map = viewChild.required(PeopleMapComponent);
  protected readonly panel = inject(Panel);

  /**
   * An arrow function, so that it keeps `this` when the map calls it. The parameters are read at
   * each call.
   */
  protected readonly getMarkersForMapSearchResult: AskForPeople = (ids, lat0, lng0, lat1, lng1) =>
    this.find.getMarkersForMapSearchResult(ids, lat0, lng0, lat1, lng1, this.found().params);
  protected readonly grid = (): number => 30;
  /**
   * The flag counts as set when it is `true` or the text '1'; a missing one becomes false.
   */
  protected readonly isActiveSearch = computed(() => [true, '1'].includes(this.found().params.active ?? false));
  protected readonly icons = { chevronBack, refreshOutline, searchOutline };

  constructor() {
    // The required input and the child map can't be read yet in the constructor.
    afterNextRender(() => void this.begin());
  }

  /** At the place that was searched for, or where everybody can be seen. */
  private async begin(): Promise<void> {
    const { users, params: { city } } = this.found();
    // Done before the lookup, so the results are visible while it runs.
    this.map().beginWith(users);
    // A failed lookup counts as no place, and the map stays fitted to the results.
    const place = city ? await this.find.getCoordinatesOfLocation(city).catch(() => null) : null;
    if (place?.lat == null || place.lng == null) return;
    // `begin` does nothing if somebody has moved the map during the lookup. A country opens at
    // zoom 3, any other place at 11.
    this.map().begin({ latitude: Number(place.lat), longitude: Number(place.lng) }, place.is_country ? COUNTRY_ZOOM : CITY_ZOOM);
  }

  protected refreshMarkers(): void {
    this.map().refreshMarkers();
  }
}
