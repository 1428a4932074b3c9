import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonApp, IonRouterOutlet } from '@ionic/angular';
import { filter } from 'rxjs';
import { LayerHostComponent } from '../layer-host/layer-host.component';
import { uncover } from '../splash';

/** The whole app: the current page, and the panels that may lie over every page. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet, LayerHostComponent],
  template: `
    <ion-app>
      <ion-router-outlet />
      <layer-host host="root" />
    </ion-app>
  `,
})
export class AppRootComponent {
  constructor() {
    inject(Router).events.pipe(
      filter(event => event instanceof NavigationEnd && !event.urlAfterRedirects.startsWith('/init')),
      takeUntilDestroyed(),
    ).subscribe(uncover);
  }
}
