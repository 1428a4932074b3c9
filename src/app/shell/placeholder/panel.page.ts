/*
 * Frames a component that is handed in as a class: the header takes a title and closes the
 * injected panel on Back, and the outlet creates the list below it. The content area does not
 * scroll, so a long list has to scroll within the full height it gets.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, type Type } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panel';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';

/** Stands in for a panel of the settings: a title over one of their lists. */
@Component({
  selector: 'page-panel-placeholder',
  imports: [IonContent, NgComponentOutlet, PageHeaderComponent, TranslatePipe],
  template: `
    <page-header [title]="title() | translate" (back)="panel.close()" />
    <ion-content [scrollY]="false"><div class="narrow"><ng-container *ngComponentOutlet="list()" /></div></ion-content>
  `,
  styles: '.narrow { height: 100% }',
})
export class PanelPlaceholderPage {
  /**
   * A dictionary key and not finished text, since the template translates it.
   */
  readonly title = input.required<string>();
  /**
   * The class, not an instance. The outlet passes it no inputs, so a component with required
   * inputs does not fit here.
   */
  readonly list = input.required<Type<unknown>>();
  protected readonly panel = inject(Panel);
}
