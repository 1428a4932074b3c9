/*
 * Shows the tabs and, above them, parts that arrive later. At creation it puts listeners on the
 * bus and the network, reads the stored sign of a missed call, and loads two strips once
 * `afterStart()` has resolved. Signals carry the results to the template. Ionic's four view hooks
 * on this page are passed on to whichever page is active in the tabs' outlet, and `wasAway` links
 * a leave with the entry that follows it.
 */
import { NgComponentOutlet } from '@angular/common';
import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, signal, type Type, viewChild } from '@angular/core';
import {
  IonIcon, IonTabBar, IonTabButton, IonTabs, type ViewDidEnter, type ViewDidLeave, type ViewWillEnter, type ViewWillLeave,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, locationOutline, manOutline, personOutline, searchOutline, womanOutline } from 'ionicons/icons';
import type { Gender } from '@contract/words';
import { EventBus } from '../../core/events/event-bus';
import { afterStart } from '../../core/panels/after-start';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { Subscriptions } from '../../platform/listeners';
import { Network } from '../../platform/network';
import { LayerHostComponent } from '../layer-host/layer-host.component';

/**
 * Typed as a full record, so a gender added to the contract doesn't compile until it has an icon
 * here.
 */
const PERSON_ICONS: Record<Gender, string> = { male: manOutline, female: womanOutline, unisex: personOutline };

type ViewEvents = ViewWillEnter & ViewDidEnter & ViewWillLeave & ViewDidLeave;

/** The signed-in home: six tabs, and over them the layers that outlive a change of tab. */
@Component({
  selector: 'page-start-tabs',
  imports: [IonTabs, IonTabBar, IonTabButton, IonIcon, LayerHostComponent, NgComponentOutlet, TranslatePipe],
  templateUrl: './start-tabs.page.html',
  styleUrl: './start-tabs.page.css',
})
export class StartTabsPage {
  private readonly bus = inject(EventBus);
  private readonly storage = inject(KeyValueStore);
  private readonly user = inject(UserProvider).currentUser;
  private readonly tabs = viewChild.required(IonTabs);
  /**
   * Read as an `ElementRef`, since the constructor moves the element itself and has no use for the
   * component instance.
   */
  private readonly bar = viewChild.required<IonTabBar, ElementRef<HTMLElement>>(IonTabBar, { read: ElementRef });
  /**
   * Stays false through the first entry, so neither enter hook is passed on until this page has
   * been left once.
   */
  private wasAway = false;

  // Strips over the tab bar, which the first screen does without.
  protected readonly uploadStrip = signal<Type<unknown> | null>(null);
  /**
   * Null until `loadStrips` has both classes. The signal holds a class, not an instance.
   */
  protected readonly bottomInfo = signal<Type<unknown> | null>(null);

  protected readonly isDrovante = computed(() => this.user().is_drovante ?? false);
  protected readonly status = computed(() => this.user().status_title ?? 'offline');
  protected readonly missedCall = signal(false);
  /**
   * A user without a gender counts as `unisex` and gets `personOutline`.
   */
  protected readonly personIcon = computed(() => PERSON_ICONS[this.user().gender ?? 'unisex']);

  protected readonly searchIcon = searchOutline;
  protected readonly callsIcon = callOutline;
  protected readonly mapIcon = locationOutline;

  constructor() {
    const subscriptions = new Subscriptions();
    // Gathered in one place so that a single `end()` on destroy lets go of the network and the bus
    // together.
    subscriptions.add(
      // What the network doesn't bring comes once it is back.
      inject(Network).onConnect(() => void this.loadStrips()),
      this.bus.subscribe('call:missed', () => this.missedCall.set(true)),
      this.bus.subscribe('calls:seen', () => void this.clearMissedCalls()),
    );
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    // The keyboard comes to it before the pages: behind a feed without an end nobody would find it.
    afterNextRender(() => this.bar().nativeElement.parentElement!.prepend(this.bar().nativeElement));
    void this.checkMissedCalls();
    void afterStart().then(() => this.loadStrips());
  }

  /**
   * Can run more than once: after the start and on each connect. `Promise.all` gives both modules
   * or neither, so a failure leaves the signals as they were. Setting the same class again changes
   * nothing, because a signal compares before it notifies.
   */
  private async loadStrips(): Promise<void> {
    try {
      const [upload, info] = await Promise.all([
        import('../../media/shared/upload-strip/upload-strip.component'),
        import('../../promo/shared/bottom-info-container/bottom-info-container.component'),
      ]);
      this.uploadStrip.set(upload.UploadStripComponent);
      this.bottomInfo.set(info.BottomInfoContainerComponent);
    } catch {
      // Nothing is shown before that.
    }
  }

  // Ionic tells a tab's page only of changes between tabs. These are told here: another page came over them, or went.

  ionViewWillEnter(): void {
    if (this.wasAway) this.tell('ionViewWillEnter');
  }

  ionViewDidEnter(): void {
    if (this.wasAway) this.tell('ionViewDidEnter');
    // Cleared last, since both enter hooks read it. The event below goes out on every entry, the
    // first included.
    this.wasAway = false;
    this.bus.publish('start-tabs:entered');
  }

  ionViewWillLeave(): void {
    this.tell('ionViewWillLeave');
  }

  ionViewDidLeave(): void {
    this.wasAway = true;
    this.tell('ionViewDidLeave');
  }

  private tell(event: keyof ViewEvents): void {
    const { outlet } = this.tabs();
    // The outlet throws when asked for its component while none is active, hence the check. A
    // tab's page may implement any of the four hooks or none: a missing one is skipped.
    if (outlet.isActivated) (outlet.component as Partial<ViewEvents>)[event]?.();
  }

  private async checkMissedCalls(): Promise<void> {
    // Nothing stored, or another word than `new`, gives false.
    this.missedCall.set(await this.storage.get('missed_call') === 'new');
  }

  private async clearMissedCalls(): Promise<void> {
    // The sign goes out at once, without waiting for the storage. Removing the key keeps the next
    // creation of this page from lighting it again.
    this.missedCall.set(false);
    await this.storage.remove('missed_call');
  }
}
