import { afterRenderEffect, Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleOutline, closeOutline } from 'ionicons/icons';
import { ConnectionChat } from '../../../calls/shared/paid-connection/connection-chat.service';
import { PaidConnection } from '../../../calls/shared/paid-connection/paid-connection';
import { UserProvider } from '../../../core/users/user-provider';
import type { Coordinates } from '../../../platform/geolocation';
import { MapComponent, type MapPin } from '../../../platform/map/map.component';
import { Job, placeOf } from '../job';

/** One sees the streets around oneself. */
const STREETS = 15;

/** The button at the foot would cover whoever is further south. */
const belowBoth = (a: Coordinates, b: Coordinates): Coordinates =>
  ({ ...a, latitude: Math.min(a.latitude, b.latitude) - 0.25 * Math.abs(a.latitude - b.latitude) });

/** The Drovante comes: both see each other on the map. */
@Component({
  selector: 'job-way',
  imports: [IonButton, IonIcon, MapComponent, TranslatePipe],
  templateUrl: './job-way.component.html',
  styleUrl: './job-way.component.css',
})
export class JobWayComponent {
  protected readonly job = inject(Job);
  protected readonly connection = inject(PaidConnection);
  protected readonly chat = inject(ConnectionChat);
  private readonly user = inject(UserProvider).currentUser;
  private readonly map = viewChild.required(MapComponent);
  protected readonly icons = { chatbubbleOutline, closeOutline };

  private readonly places = computed(() => [placeOf(this.job.myUserCoords()), placeOf(this.job.userCoords())] as const);
  protected readonly pins = computed((): MapPin[] => [this.user(), this.connection.peer()!].flatMap((person, index) => {
    const place = this.places()[index];
    return place ? [{ ...place, id: person.id, title: person.nick, icon: person.path_thumbnail ?? 'assets/logo.svg', ring: '--drovo-blue' }] : [];
  }));
  protected readonly line = computed(() => {
    const [own, other] = this.places();
    return own && other ? [own, other] as const : null;
  });
  /** Somebody who has moved the map wants to see what they look at. */
  protected readonly isMoved = signal(false);

  /** Why nothing moves, a dictionary key. */
  protected readonly problem = computed(() => {
    if (this.job.myUserCoords() === 'lost') return 'brakTwojejPozycji';
    const reason = this.job.quietReason();
    if (reason) return reason;
    if (this.job.userCoords() === 'lost') return 'brakPozycjiDrugiejOsoby';
    return this.line() ? null : 'szukaniePozycji';
  });

  constructor() {
    afterRenderEffect(() => {
      const [own, other] = this.places();
      if (this.isMoved()) return;
      if (own && other) this.map().fit([own, other, belowBoth(own, other)]);
      else if (own ?? other) this.map().show((own ?? other)!, STREETS);
    });
  }
}
