import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { ChangePasswordComponent } from '../../settings/shared/change-password/change-password.component';

@Component({
  selector: 'page-modal-change-password',
  imports: [ChangePasswordComponent, TranslatePipe],
  template: `
    <h1>{{ 'edytujHaslo' | translate }}</h1>
    <change-password (done)="panel.close()" />
  `,
  styles: `
    :host {
      display: block;
      padding: 24px 16px 16px;
    }
    h1 {
      margin: 0 0 16px;
      font-size: 20px;
      text-align: center;
    }
  `,
})
export class ModalChangePasswordPage {
  protected readonly panel = inject(Panel);
}
