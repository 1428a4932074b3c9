import { Component } from '@angular/core';
import { IonApp, IonRouterOutlet } from '@ionic/angular';

import { LayerHostComponent } from '../layer-host/layer-host.component';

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
export class AppRootComponent {}
