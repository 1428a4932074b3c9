import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { Panel } from '../../core/panels/panel';
import { UserCardComponent } from '../../feed/shared/user-card/user-card.component';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import type { PromoListing } from '../shared/promo-players.service';

/** The own card as others see it. It is only looked at: any tap on it closes it. */
@Component({
  selector: 'profile-box',
  imports: [SheetComponent, TranslatePipe, UserCardComponent],
  template: `
    <app-sheet [title]="'podgladProfilu' | translate">
      <div class="narrow" (click)="panel.close()"><user-card inert pageName="" [u]="user()" [listing]="alone" /></div>
    </app-sheet>
  `,
})
export class ProfileBoxComponent {
  readonly user = input.required<UserRecord>();
  protected readonly panel = inject(Panel);
  protected readonly alone: PromoListing = { users: signal([]) };
}
