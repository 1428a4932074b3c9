/*
 * Puts a single user on the shared people map. The user comes from the navigation parameters into
 * the `user` signal, and the map gets its pin by calling `ask`, which answers from that signal
 * instead of a server. Changes heard on the event bus are merged into the same signal, so `frame`
 * and later answers of `ask` follow them.
 */
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack } from 'ionicons/icons';
import type { MapMarker } from '@contract/replies';
import type { Gender } from '@contract/words';
import { EventBus } from '../../core/events/event-bus';
import { NavParamsService } from '../../core/pages/nav-params.service';
import { Panel } from '../../core/panels/panel';
import { presenceFrame } from '../../core/users/presence';
import { onUserChange } from '../../feed/shared/user-changes';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { PresenceLineComponent } from '../../ui/presence-line/presence-line.component';
import type { AskForPeople } from '../people-map/map-people';
import { PeopleMapComponent } from '../people-map/people-map.component';
import { pinPicture } from '../people-map/pin-look';

/**
 * `PeopleMapComponent.begin` turns the zoom into degrees: at 11 a pixel is 360 / (512 * 2048),
 * about 0.00034, so a map 400 pixels wide asks for about 0.14 degrees of longitude.
 */
const CITY_ZOOM = 11;
const OWN_PINS: Record<Gender, string> = { male: 'icon_male_black', female: 'icon_female_black', unisex: 'icon_unisex_blue' };
/**
 * The keys are the values that `presenceFrame` gives, as `look` indexes with them.
 */
const PINS = { taken: 'icon_location_red', offline: 'icon_location_black', free: 'icon_location_green' };

/** Where one user is. */
@Component({
  selector: 'page-map-single-user',
  imports: [AvatarComponent, IonIcon, PeopleMapComponent, PresenceLineComponent, TranslatePipe],
  templateUrl: './map-single-user.page.html',
  styleUrl: './map-single-user.page.css',
})
export class MapSingleUserPage {
  private readonly params = inject(NavParamsService);
  private readonly map = viewChild.required(PeopleMapComponent);
  protected readonly panel = inject(Panel);
  protected readonly user = signal<MapMarker['user'] | null>(null);
  /**
   * An empty record stands in until the user has been read.
   */
  protected readonly frame = computed(() => presenceFrame(this.user() ?? {}));
  protected readonly grid = (): number => 0;
  /**
   * The owner's pin goes by gender, with `unisex` when none is given; anybody else's goes by
   * presence.
   */
  protected readonly look = ({ owner, gender, ...user }: MapMarker['user']) =>
    pinPicture(owner ? OWN_PINS[gender ?? 'unisex'] : PINS[presenceFrame(user)]);
  /** The map asks for those whom it doesn't have. */
  protected readonly ask: AskForPeople = async ids => {
    const user = this.user();
    // An id in `ids` means that the pin is there already, and an empty answer leaves it in place.
    // A refresh sends no ids, so the user is then placed again from the current record.
    if (ids.length || user?.latitude == null || user.longitude == null) return { users: [] };
    return { users: [{ id: user.id, latitude: user.latitude, longitude: user.longitude, user, 0: user.nick }] };
  };
  protected readonly icon = chevronBack;

  constructor() {
    // Changes to other users are ignored, and while `user` is still null there is nothing to merge
    // into. The subscription ends with the page.
    inject(DestroyRef).onDestroy(onUserChange(inject(EventBus), (id, change) =>
      this.user.update(user => user?.id === id ? { ...user, ...change(user) } : user)));
    void this.begin();
  }

  private async begin(): Promise<void> {
    const { userObject } = await this.params.read('nav-params-map-single-user') ?? {};
    if (!userObject) return;
    // Has to come before the map begins: `begin` calls `ask` at once, which would find no user and
    // answer with nobody.
    this.user.set(userObject);
    const { latitude, longitude } = userObject;
    // Compared with null because 0 is a valid coordinate. Without a position the user is still
    // set, but the map isn't led anywhere.
    if (latitude != null && longitude != null) this.map().begin({ latitude, longitude }, CITY_ZOOM);
  }
}
