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
  host: { '(focusin)': 'bringIn($event)' },
})
export class AppRootComponent {
  constructor() {
    inject(Router).events.pipe(
      filter(event => event instanceof NavigationEnd && !event.urlAfterRedirects.startsWith('/init')),
      takeUntilDestroyed(),
    ).subscribe(uncover);
  }

  /** In a row to swipe, browsers leave a button that is cut off where it is when the keyboard comes to it. */
  protected bringIn({ target }: Event): void {
    const button = target as HTMLElement;
    if (button.matches('button:focus-visible')) button.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }
}
