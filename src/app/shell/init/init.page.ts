/*
 * Asks FirstPage where the start leads and replaces the whole navigation stack with that address.
 * On null the page stays, and the obstacle signal shared with FirstPage tells what to show.
 */
import { Component, effect, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, NavController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ENVIRONMENT } from '../../platform/environment';
import { OfflineScreenComponent } from '../covers/offline-screen/offline-screen.component';
import { uncover } from '../splash';
import { FirstPage } from './first-page.service';

/** Says why the app can't open. Empty while something else has the screen. */
@Component({
  selector: 'page-init',
  imports: [IonContent, OfflineScreenComponent, TranslatePipe],
  templateUrl: './init.page.html',
  styleUrl: './init.page.css',
})
export class InitPage {
  private readonly environment = inject(ENVIRONMENT);
  private readonly navigation = inject(NavController);
  private readonly firstPage = inject(FirstPage);
  private readonly asked = inject(ActivatedRoute).snapshot.queryParamMap.get('to');

  protected readonly shown = this.firstPage.obstacle;

  constructor() {
    // Null at first and again with each `choose()`, so uncovering waits until there is a reason to
    // show.
    effect(() => this.shown() && uncover());
  }

  protected async start(): Promise<void> {
    const address = await this.firstPage.choose(this.asked);
    if (address) await this.navigation.navigateRoot(address, { animated: false });
  }

  protected openUpdater(): void {
    // `||` rather than `??`: an empty store address falls back to the web server's, too.
    window.open(this.environment.storeURL || this.environment.webServerURL, '_blank', 'noopener');
  }
}
