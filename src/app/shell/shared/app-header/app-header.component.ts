import { Component, inject, input } from '@angular/core';
import { Panel } from '../../../core/panels/panel';
import { PageHeaderComponent } from '../../../ui/page-header/page-header.component';

/** The header of a page that is opened over the tabs. Its way back is the one of Back. */
@Component({
  selector: 'app-header',
  imports: [PageHeaderComponent],
  template: `<page-header [title]="pageTitle()" (back)="panel.dismiss()"><ng-content /></page-header>`,
  styles: ':host { display: contents }',
})
export class AppHeaderComponent {
  protected readonly panel = inject(Panel);
  /** Ready to show. */
  readonly pageTitle = input.required<string>();
}
