import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack } from 'ionicons/icons';

/**
 * The way back, or what has `slot="start"` in its place, and a title. An `.icon-button` can stand at its end, and a
 * `.reload-bar` on its edge.
 */
@Component({
  selector: 'page-header',
  imports: [IonIcon, TranslatePipe],
  template: `
    <ng-content select="[slot=start]">
      <button type="button" class="icon-button" [attr.aria-label]="'wstecz' | translate" (click)="back.emit()">
        <ion-icon [icon]="icon" aria-hidden="true" flip-rtl />
      </button>
    </ng-content>
    <h1>{{ title() }}</h1>
    <ng-content />
  `,
  host: { role: 'banner' },
  styles: `
    /* Without a control at its end the title doesn't move. */
    :host {
      position: relative;
      z-index: 1;
      display: grid;
      flex: none;
      grid-template-columns: minmax(48px, 1fr) minmax(0, auto) minmax(max-content, 1fr);
      align-items: center;
      justify-items: end;
      height: calc(56px + var(--ion-safe-area-top, 0px));
      padding: var(--ion-safe-area-top, 0) 4px 0;
      border-bottom: 1px solid var(--drovo-line);
      background: var(--drovo-surface);
    }
    :host ::ng-deep .icon-button {
      width: 48px;
      height: 48px;
    }
    :host ::ng-deep .icon-button:first-child {
      justify-self: start;
    }
    h1 {
      grid-column: 2;
      max-width: 100%;
      margin: 0;
      /* Arabic and Hindi letters reach out of their line. */
      padding-block: 5px;
      overflow: hidden;
      color: var(--drovo-link);
      font-size: 17px;
      font-weight: 600;
      line-height: 1.2;
      text-align: center;
      text-wrap: balance;
      /* A long one takes a second line. */
      display: -webkit-box;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 2;
    }
  `,
})
export class PageHeaderComponent {
  /** Ready to show. */
  readonly title = input.required<string>();
  readonly back = output();
  protected readonly icon = chevronBack;
}
