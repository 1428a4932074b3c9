import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular';

@Component({
  selector: 'page-init',
  imports: [IonContent],
  template: '<ion-content />',
})
export class InitPage {}
