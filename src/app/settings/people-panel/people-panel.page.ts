import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, type Type } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';

/** A list of people under its title. */
@Component({
  selector: 'people-panel',
  imports: [IonContent, NgComponentOutlet, PageHeaderComponent, TranslatePipe],
  template: `
    <page-header [title]="title() | translate" (back)="panel.dismiss()" />
    <ion-content [scrollY]="false"><div class="narrow"><ng-container *ngComponentOutlet="list()" /></div></ion-content>
  `,
  styles: '.narrow { height: 100% }',
})
export class PeoplePanelPage {
  readonly title = input.required<string>();
  readonly list = input.required<Type<unknown>>();
  protected readonly panel = inject(Panel);
}
