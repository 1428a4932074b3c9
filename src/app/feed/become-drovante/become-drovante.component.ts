import { Component, DestroyRef, effect, inject, model, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { LatestTap } from '../../core/events/latest-tap';
import { Opened } from '../../core/panels/opened';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { injectLater } from '../../platform/inject-later';
import { Subscriptions } from '../../platform/listeners';

/** After the own account is known. */
const SHOWN_AFTER_MS = 3_500;
/** How often the window comes back after it was closed. */
const RETURNS = 6;

/** Invites a client to become a Drovante: at every start until it is closed, and after that a few times more, at random. */
@Component({
  selector: 'become-drovante',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './become-drovante.component.html',
  styleUrl: './become-drovante.component.css',
})
export class BecomeDrovanteComponent {
  protected readonly user = inject(UserProvider).currentUser;
  private readonly storage = inject(KeyValueStore);
  private readonly taps = inject(LatestTap);
  private readonly profile = injectLater(() => import('../../drovante/shared/drovante-profile.service').then(m => m.DrovanteProfile));

  protected readonly shown = signal(false);
  /** Raised, with a dark layer over everything else. */
  readonly expanded = model(false);
  protected readonly closeIcon = closeOutline;
  private swipeStart = 0;

  constructor() {
    const opened = inject(Opened);
    effect(onCleanup => {
      if (this.expanded()) onCleanup(opened.add({ dismiss: () => this.expanded.set(false) }));
    });
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    const waiting = effect(() => {
      if (!this.user().id) return;
      waiting.destroy();
      const timer = setTimeout(() => void this.decide(), SHOWN_AFTER_MS);
      subscriptions.add(() => clearTimeout(timer));
    });
  }

  private async decide(): Promise<void> {
    if (this.user().is_drovante) return;
    if (await this.storage.get('show-info-box') !== null) {
      const returned = await this.storage.get('drovo-info-box') ?? 0;
      if (returned >= RETURNS || Math.random() >= 0.25) return;
      await this.storage.set('drovo-info-box', returned + 1);
    }
    this.shown.set(true);
  }

  protected closeBeADrovanteWindow(): void {
    void this.storage.set('show-info-box', false);
    this.expanded.set(false);
    this.shown.set(false);
  }

  protected async goToCreator(): Promise<void> {
    this.closeBeADrovanteWindow();
    const profile = await this.taps.of(this.profile);
    await profile?.open();
  }

  protected startSwipe({ touches }: TouchEvent): void {
    this.swipeStart = touches[0]!.clientY;
  }

  protected endSwipe({ changedTouches }: TouchEvent): void {
    const way = changedTouches[0]!.clientY - this.swipeStart;
    if (Math.abs(way) > 20) this.expanded.set(way < 0);
  }
}
