/*
 * Turns its subject into rows and answers with the action of the row that was tapped, by closing
 * its panel with it. Nothing is carried out here. For a subject with a user, the block state is
 * loaded from the local database first, and the rows are computed again once it arrives.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AppDatabase } from '../../../core/database/app-database';
import { Panel } from '../../../core/panels/panel';
import { SheetComponent } from '../../../ui/sheet/sheet.component';
import { type Block, type SheetAction, sheetRows, type SheetSubject } from './sheet-actions';

/** What can be done with a user, a story or the own profile. */
@Component({
  selector: 'bottom-action-container',
  imports: [IonIcon, SheetComponent, TranslatePipe],
  template: `
    <app-sheet>
      @for (row of rows(); track row.action) {
        <button type="button" class="list-row" (click)="panel.close(row.action)">
          <ion-icon [icon]="row.icon" aria-hidden="true" />
          <span class="text">
            @for (key of row.text; track key; let first = $first) {{{ first ? '' : (row.separator ?? ' ') }}{{ key | translate }}}
          </span>
        </button>
      }
    </app-sheet>
  `,
})
export class BottomActionContainerComponent {
  /**
   * The type argument only says what close may answer with; the token that is injected is still
   * Panel.
   */
  protected readonly panel = inject(Panel<SheetAction>);
  private readonly database = inject(AppDatabase);
  readonly about = input.required<SheetSubject>();

  private readonly block = resource({
    params: () => {
      const about = this.about();
      // With undefined as params a resource stays idle, so a subject without a user causes no
      // lookup.
      return 'user' in about ? about.user.id : undefined;
    },
    loader: async ({ params: id }): Promise<Block> => {
      const any = await this.database.checkIfUserIsBlocked(id);
      // Who did the blocking is asked only if there is a block at all, so `own` is never true
      // without `any`.
      return { any, own: any && await this.database.checkIfUserIsBlockedOwnership(id) };
    },
  });
  /**
   * value() throws after a failed load, hence the check before it. Loading, idle and failed all
   * become null, for which sheetRows offers nothing on a user or a chat, but still fills the other
   * sheets.
   */
  protected readonly rows = computed(() => sheetRows(this.about(), this.block.hasValue() ? this.block.value() : null));
}
