import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { EmptyComponent } from '../empty/empty.component';
import { FailurePanelComponent } from '../failure-panel/failure-panel.component';
import { NearDirective } from '../near.directive';
import type { PagedRows } from '../paged-rows';

/** Below rows that come page by page: fetches the next page, or says that it didn't come or that there are no rows, with its content below, an `ion-button` as the last. */
@Component({
  selector: 'rows-end',
  imports: [EmptyComponent, FailurePanelComponent, IonSpinner, NearDirective, TranslatePipe],
  template: `
    @switch (of().state()) {
      @case ('complete') {
        @if (!of().rows().length) {
          <app-empty [icon]="icon()" [title]="empty() | translate">
            <ng-content />
            <ng-content select="ion-button" ngProjectAs="ion-button" />
          </app-empty>
        }
      }
      @case ('failed') { <app-failure-panel (retry)="of().load()" /> }
      @default {
        <p (near)="of().next()" [after]="of().state()"><ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" /></p>
      }
    }
  `,
  styles: `
    p {
      margin: 0;
      padding: 24px;
      text-align: center;
    }
  `,
})
export class RowsEndComponent {
  readonly of = input.required<Pick<PagedRows<unknown>, 'rows' | 'state' | 'next' | 'load'>>();
  /** Dictionary key of what is said when there are none, and an outline above it. */
  readonly empty = input.required<string>();
  readonly icon = input.required<string>();
}
