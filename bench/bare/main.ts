// The least that an Ionic page can be: what the app's start is compared with.
import { Component, signal } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { IonApp, IonButton, IonContent, provideIonicAngular } from '@ionic/angular';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonButton, IonContent],
  template: `
    <ion-app>
      <ion-content><ion-button (click)="taps.set(taps() + 1)">{{ taps() }}</ion-button></ion-content>
    </ion-app>
  `,
})
class BarePage {
  readonly taps = signal(0);
}

void bootstrapApplication(BarePage, { providers: [provideIonicAngular()] });
