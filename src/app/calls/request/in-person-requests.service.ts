import { inject, Service } from '@angular/core';
import { NavController } from '@ionic/angular';
import type { AcceptedOffer, BackendEvents } from '@contract/events';
import { ownRoom } from '@contract/words';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppStack } from '../../core/pages/app-stack';
import { NavParamsService } from '../../core/pages/nav-params.service';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { ApiProfile } from '../../core/requests/api-profile';
import { AppWindow } from '../../platform/app-window';
import { Device } from '../../platform/device';
import { PairPresence } from '../shared/pair-presence.service';

/** Leads both sides of an in-person request to their job pages. */
@Service()
export class InPersonRequests {
  private readonly presence = inject(PairPresence);
  private readonly profiles = inject(ApiProfile);
  private readonly params = inject(NavParamsService);
  private readonly history = inject(AppStack);
  private readonly navigation = inject(NavController);
  private readonly socket = inject(SocketChannel);
  private readonly device = inject(Device);
  private readonly window = inject(AppWindow);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);

  /** The client's side of an accepted price offer. */
  async startAgreed({ person_caller, person_drovante: drovante, drovantion_price, uuid, drovo_status }: AcceptedOffer): Promise<void> {
    this.socket.emit('location-connection-start', {
      room: ownRoom(drovante), from_make_deal: true, caller: person_caller, receiver: drovante, hourly_price: drovantion_price, uuid,
    });
    this.presence.change({ id: drovante, status: drovo_status }, 'taken');
    await this.clearWay();
    const params = { userId: drovante, from_make_deal: true };
    await this.history.navPush('location-client', params);
    await this.params.write('nav-params', params);
    await this.navigation.navigateRoot('location-client');
  }

  /** The Drovante's side: a client asks for a job. An agreed one starts on the device that accepted the offer. */
  async receive({ uuid, caller, from_make_deal }: BackendEvents['location-connection-start']): Promise<void> {
    if (uuid != null && uuid !== `${(await this.device.identity()).uuid}`) return;
    if (this.window.isInBackground()) this.window.bringToFront();
    const { user } = await this.profiles.getProfileByUserId(caller);
    await this.clearWay();
    await this.params.write('nav-params', { userId: user, from_make_deal });
    await this.navigation.navigateRoot('location-drovante');
  }

  private async clearWay(): Promise<void> {
    this.layers.closePages();
    await this.overlays.closeAll();
  }
}
