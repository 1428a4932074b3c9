import { Component, inject, linkedSignal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { TEXT_FIELDS } from '../../account/shared/text-fields';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { Form } from '../../ui/form';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';

/** The own last name, to be changed at an address of its own. No screen leads here; new forms are copied from this one. */
@Component({
  selector: 'page-modal-edit-name',
  imports: [IonButton, IonSpinner, PageHeaderComponent, TextFieldComponent, TranslatePipe],
  template: `
    <page-header [title]="'edytuj' | translate" (back)="panel.dismiss()" />
    <form class="narrow" novalidate (submit)="$event.preventDefault(); save()">
      <app-text-field name="last_name" label="nazwisko" autocomplete="family-name" enterKey="done" [maxLength]="limit" [error]="form.error('last_name')"
        [(value)]="name" />
      <ion-button class="main-action" type="submit" expand="block" [disabled]="form.isSending()">
        @if (form.isSending()) {
          <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
        } @else {
          {{ 'zapisz' | translate }}
        }
      </ion-button>
    </form>
  `,
  styles: `
    form {
      display: grid;
      gap: 16px;
      padding: 24px 16px;
    }
  `,
})
export class ModalEditNamePage {
  private readonly profile = inject(OwnProfile);
  private readonly user = inject(UserProvider).currentUser;
  protected readonly panel = inject(Panel);
  protected readonly form = new Form();
  protected readonly name = linkedSignal(() => this.user().last_name ?? '');
  protected readonly limit = TEXT_FIELDS.last_name.limit;

  protected save(): Promise<void> {
    return this.form.submit(async () => {
      await this.profile.save({ last_name: this.name() });
      this.panel.close();
    });
  }
}
