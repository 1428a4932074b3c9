import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonIcon, IonTabBar, IonTabButton, IonTabs } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, locationOutline, manOutline, personOutline, searchOutline, womanOutline } from 'ionicons/icons';
import type { Gender, ShownPresence } from '@contract/words';
import { EventBus } from '../../core/event-bus';
import { Subscriptions } from '../../core/listeners';
import type { TabPage } from '../../core/topics';
import { LayerHostComponent } from '../layer-host/layer-host.component';

const TAB_OF_PAGE: Record<TabPage, string> = {
  StartTabsPage: 'start',
  ModalSearchPage: 'search',
  AllNotificationsPage: 'all-notifications',
  MapPage: 'maps',
  MyAccountPage: 'my-account',
  MyAccountDrovantePage: 'my-profile',
};

const PERSON_ICONS: Record<Gender, string> = { male: manOutline, female: womanOutline, unisex: personOutline };

/** The signed-in home: six tabs, and over them the layers that outlive a change of tab. */
@Component({
  selector: 'page-start-tabs',
  imports: [IonTabs, IonTabBar, IonTabButton, IonIcon, LayerHostComponent, TranslatePipe],
  templateUrl: './start-tabs.page.html',
  styleUrl: './start-tabs.page.css',
})
export class StartTabsPage {
  private readonly bus = inject(EventBus);
  private readonly subscriptions = new Subscriptions();
  private readonly tabs = viewChild.required(IonTabs);

  protected readonly isDrovante = signal(false);
  protected readonly gender = signal<Gender | null>(null);
  protected readonly status = signal<ShownPresence>('free');
  protected readonly missedCall = signal(false);
  protected readonly personIcon = computed(() => PERSON_ICONS[this.gender() ?? 'unisex']);

  protected readonly searchIcon = searchOutline;
  protected readonly callsIcon = callOutline;
  protected readonly mapIcon = locationOutline;

  ionViewWillEnter(): void {
    this.subscriptions.add(this.bus.subscribe('app:open-page-tabs', page => void this.openTab(page)));
  }

  ionViewDidLeave(): void {
    this.subscriptions.end();
  }

  private async openTab(page: string): Promise<void> {
    const tab = TAB_OF_PAGE[page as TabPage];
    if (tab) await this.tabs().select(tab);
  }
}
