import { Component, ElementRef, inject, signal } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../core/panel';
import { ApiProfile } from '../../core/requests/api-profile';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { focusFirstError } from '../auth-content/focus-first-error';
import { type Errors, messageOf } from '../auth-content/forms';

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
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly closeIcon = closeOutline;
  protected readonly isActiveToggleTextPassword = signal(true);
  protected readonly isSending = signal(false);
  private readonly errors = signal<Errors>({});
  /** By the names of the request. */
  protected readonly fields = [
    { name: 'current', label: 'haslo', autocomplete: 'current-password', enterKey: 'next', value: signal('') },
    { name: 'new', label: 'noweHaslo', autocomplete: 'new-password', enterKey: 'next', value: signal('') },
    { name: 'replayNew', label: 'noweHaslo', autocomplete: 'new-password', enterKey: 'done', value: signal('') },
  ] as const;

  protected async save(): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    const [current, wanted, again] = this.fields;
    try {
      const reply = await this.profile.changePassword({ current: current.value(), new: wanted.value(), replayNew: again.value() });
      if (reply.status === 'ok') {
        this.panel.close();
        return await this.toasts.show('gotowe', TOAST_MS.success);
      }
      this.errors.set(reply.errors ?? {});
      if (!await focusFirstError(this.element)) await this.toasts.failure({ reply });
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.isSending.set(false);
    }
  }

  protected error(field: string): string | null {
    return messageOf(this.errors(), field);
  }
}
