/*
 * Puts a header with a title, a way back and a save button around projected content that scrolls
 * below it. It holds no state of its own: the parent sets `changed` and `saving`, and learns of
 * taps through the two outputs.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';
import { PageHeaderComponent } from '../page-header/page-header.component';

/** The frame of what edits one thing: it slides up, and offers the check mark once something has changed. */
@Component({
  selector: 'editor-frame',
  imports: [IonIcon, IonSpinner, PageHeaderComponent, TranslatePipe],
  template: `
    <page-header [title]="title()" (back)="back.emit()">
      @if (changed()) {
        <button type="button" class="icon-button" [disabled]="saving()" [attr.aria-label]="'zapisz' | translate" (click)="save.emit()">
          @if (saving()) {
            <ion-spinner name="crescent" aria-hidden="true" />
          } @else {
            <ion-icon [icon]="icon" aria-hidden="true" />
          }
        </button>
      }
    </page-header>
    <main><div class="narrow"><ng-content /></div></main>
  `,
  host: { class: 'rising' },
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    main {
      flex: 1;
      min-height: 0;
      overflow-y: auto;
      overscroll-behavior: contain;
    }
    .narrow {
      display: grid;
      gap: 12px;
      padding: 16px 16px calc(16px + var(--ion-safe-area-bottom, 0px));
    }
  `,
})
export class EditorFrameComponent {
  /** Ready to show. */
  readonly title = input.required<string>();
  /**
   * Must stay true while `saving` is, because the spinner stands inside the button that this
   * shows.
   */
  readonly changed = input(false);
  /**
   * Disables the button, so a second tap emits no second `save`, and swaps the check mark for a
   * spinner. The way back stays open meanwhile.
   */
  readonly saving = input(false);
  /**
   * Emitted even with unsaved changes; whether to ask first is up to the parent.
   */
  readonly back = output();
  readonly save = output();
  protected readonly icon = checkmarkOutline;
}
