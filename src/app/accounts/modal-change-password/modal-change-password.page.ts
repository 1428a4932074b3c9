import { Component, inject, signal } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { ApiProfile } from '../../core/requests/api-profile';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';

@Component({
  selector: 'page-modal-change-password',
  imports: [IonButton, IonIcon, IonSpinner, TextFieldComponent, TranslatePipe],
  templateUrl: './modal-change-password.page.html',
  styleUrls: ['../modal-recover-password/modal-recover-password.page.css', './modal-change-password.page.css'],
})
export class ModalChangePasswordPage {
  private readonly profile = inject(ApiProfile);
  protected readonly panel = inject(Panel);
  private readonly toasts = inject(Toasts);
  protected readonly closeIcon = closeOutline;
  protected readonly isActiveToggleTextPassword = signal(true);
  protected readonly form = new Form();
  /** By the names of the request. */
  protected readonly fields = [
    { name: 'current', label: 'haslo', autocomplete: 'current-password', enterKey: 'next', value: signal('') },
    { name: 'new', label: 'noweHaslo', autocomplete: 'new-password', enterKey: 'next', value: signal('') },
    { name: 'replayNew', label: 'noweHaslo', autocomplete: 'new-password', enterKey: 'done', value: signal('') },
  ] as const;

  protected save(): Promise<void> {
    return this.form.submit(async () => {
      const [current, wanted, again] = this.fields;
      const reply = await this.profile.changePassword({ current: current.value(), new: wanted.value(), replayNew: again.value() });
      if (reply.status !== 'ok') return reply;
      this.panel.close();
      return this.toasts.show('gotowe', TOAST_MS.success);
    });
  }
}
