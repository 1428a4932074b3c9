import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { AcceptedOffer } from '@contract/events';
import type { UserRecord } from '@contract/records';
import { Calls } from '../../calls/shared/calls.service';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import { OBSTACLES, obstacleTo } from '../../calls/shared/obstacle';
import { ChangedPrice } from '../../calls/shared/price-question/changed-price.service';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { LatestTap } from '../../core/events/latest-tap';
import { Pages, type ParametersOf } from '../../core/pages/pages';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { Permissions } from '../../platform/permissions';
import { Screens } from '../../platform/web/screens';
import { Covers } from '../../shell/shared/covers.service';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiInPerson } from './api-in-person';

const SAME_MS = 10_000;

/** Leads both sides of a job in person to their pages. */
@Service()
export class Jobs {
  private readonly own = inject(UserProvider);
  private readonly statuses = inject(ApiUserStatus);
  private readonly calls = inject(Calls);
  private readonly changedPrice = inject(ChangedPrice);
  private readonly inPerson = inject(ApiInPerson);
  private readonly profiles = inject(ApiProfile);
  private readonly database = inject(AppDatabase);
  private readonly permissions = inject(Permissions);
  private readonly covers = inject(Covers);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly taps = inject(LatestTap);
  private readonly screens = inject(Screens);
  private readonly pages = inject(Pages);
  private readonly router = inject(Router);
  private readonly window = inject(AppWindow);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private isAsking = false;
  /** So many requests have opened here. */
  received = 0;
  /** The same job may also be found waiting, and that doesn't tell that it was agreed on in the chat. */
  private agreed = { client: 0, until: 0 };

  /** Asks a Drovante to come. Answers whether the request is on its way; when not, the user sees why. */
  async ask(user: UserRecord): Promise<boolean> {
    if (this.isAsking || user.id === this.own.currentUser().id) return false;
    this.isAsking = true;
    try {
      return await this.prepare(user);
    } catch (error) {
      await this.toasts.failure(error);
      return false;
    } finally {
      this.isAsking = false;
    }
  }

  private async prepare(card: UserRecord): Promise<boolean> {
    const { id } = card;
    const reply = await this.statuses.getStatusByUserId(id);
    // A call has come in meanwhile: it is what makes the user "taken", and nothing may lie over it.
    if (await this.calls.isBusy()) return false;
    const obstacle = obstacleTo('location', reply);
    if (obstacle === 'ownCall') {
      this.covers.showTaken();
      return false;
    }
    if (obstacle === 'busy') {
      const { status, status_title } = reply;
      void this.database.users.changeUserStatusById(id, status, status_title);
      this.bus.publish('user:presence', { id, status, status_title });
    }
    if (obstacle) return this.refuse(OBSTACLES[obstacle].text);
    // The Drovante has to find the way. A phone whose location is switched off can't tell the state.
    if (await this.permissions.state('location').catch(() => null) !== 'granted') {
      await this.covers.explainPermission('location');
      return false;
    }
    const price = await this.changedPrice.now(reply, card);
    if (!await this.changedPrice.agreesTo(price, card)) return false;
    const { status, uuid, connection } = await this.inPerson.prepareInPerson(id, price);
    if (status !== 'ok') {
      this.bus.publish('user:distance-lost', id);
      return this.refuse('nieMoznaNawiazacPolaczenieZUzytkownikiem');
    }
    await this.open('location-client', { userId: id, uuid, connection, hourly_price: price });
    return true;
  }

  private refuse(text: string): false {
    void this.toasts.show(text, TOAST_MS.note);
    return false;
  }

  /** The client's side of an accepted price offer. */
  startAgreed({ person_drovante: userId, uuid, drovantion_price: hourly_price }: AcceptedOffer): Promise<void> {
    return this.open('location-client', { userId, uuid, from_make_deal: true, hourly_price });
  }

  /** The Drovante's side: a client asks them to come. `received`: when this was found out. */
  async receive(client: number, from_make_deal = false, received = this.received): Promise<void> {
    if (from_make_deal) this.agreed = { client, until: Date.now() + SAME_MS };
    const { user: userId } = await this.profiles.getProfileByUserId(client);
    // The same request is found in two ways, and may have been declined since.
    if (received !== this.received) return;
    // While the summary of another one is open it waits: the app starts anew after that.
    if (isConnectionPage(this.router.url)) return;
    this.received++;
    if (this.window.isInBackground()) this.window.bringToFront();
    const isAgreed = client === this.agreed.client && Date.now() < this.agreed.until;
    await this.open('location-drovante', { userId, from_make_deal: from_make_deal || isAgreed });
    // What the same client asks for next is another one.
    this.agreed.until = 0;
  }

  /** Whatever else was about to begin is over. */
  private async open<P extends 'location-client' | 'location-drovante'>(page: P, ...parameters: ParametersOf<P>): Promise<void> {
    this.bus.publish('job:starting');
    this.screens.closeAll();
    await this.pages.open(page, ...parameters);
    // What was tapped while the page loaded would lie over it.
    this.taps.forget();
    this.layers.closePages();
    await this.overlays.closeAll();
  }
}
