import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, type Type } from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../core/panel';

/** Stands in for a panel of the settings: a title over one of their lists. */
@Component({
  selector: 'page-panel-placeholder',
  imports: [IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar, NgComponentOutlet, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>{{ title() | translate }}</ion-title>
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'zamknij' | translate" (click)="panel.close()">
            <ion-icon slot="icon-only" [icon]="closeIcon" aria-hidden="true" />
          </ion-button>
        </ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content [scrollY]="false"><div class="narrow"><ng-container *ngComponentOutlet="list()" /></div></ion-content>
  `,
  styles: '.narrow { height: 100% }',
})
export class PanelPlaceholderPage {
  readonly title = input.required<string>();
  readonly list = input.required<Type<unknown>>();
  protected readonly panel = inject(Panel);
  protected readonly closeIcon = closeOutline;
}
