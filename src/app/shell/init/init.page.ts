import { Component, inject, injectAsync, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, NavController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStack } from '../../core/app-stack';
import { ENVIRONMENT } from '../../core/environment';
import { KeyValueStore } from '../../core/key-value-store';
import { AppWindow } from '../../platform/app-window';
import { OfflineScreenComponent } from '../covers/offline-screen/offline-screen.component';
import { uncover } from '../splash';
import { StartUp } from '../start-up.service';

/** The first page of every start: decides where the user goes. */
@Component({
  selector: 'page-init',
  imports: [IonContent, OfflineScreenComponent, TranslatePipe],
  templateUrl: './init.page.html',
  styleUrl: './init.page.css',
})
export class InitPage {
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private readonly window = inject(AppWindow);
  private readonly history = inject(AppStack);
  private readonly navigation = inject(NavController);
  private readonly startUp = inject(StartUp);
  private readonly account = injectAsync(() => import('./account-start.service').then(file => file.AccountStart));
  /** The page that the browser was asked for. */
  private readonly target = inject(ActivatedRoute).snapshot.queryParamMap.get('to');

  protected readonly shown = signal<'update' | 'offline' | null>(null);

  constructor() {
    void this.start();
  }

  protected async start(): Promise<void> {
    this.shown.set(null);
    // After a call or a job the app starts anew, so that nothing of it is left.
    if (await this.storage.get('window_reload')) {
      await this.storage.set('window_reload', false);
      return this.window.restart();
    }
    await this.history.clearStack();
    const destination = await this.storage.get('token') ? await (await this.account()).run() : 'auth';
    switch (destination) {
      case 'elsewhere':
        return;
      case 'update':
      case 'offline':
        this.shown.set(destination);
        return uncover();
      case 'start-tabs':
        return this.open(destination, this.target ?? destination);
      default:
        return this.open(destination, destination);
    }
  }

  protected openUpdater(): void {
    window.open(this.environment.webServerURL, '_blank', 'noopener');
  }

  private async open(page: string, address: string): Promise<void> {
    this.startUp.decided = true;
    await this.history.navPush(page);
    await this.navigation.navigateRoot(address, { animated: false });
  }
}
