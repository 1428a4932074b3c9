import { Component, computed, DestroyRef, inject, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { UserProvider } from '../../core/users/user-provider';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';

const CHANGES = [
  { screen: 'email', text: 'email' },
  { screen: 'password', text: 'haslo' },
  { screen: 'nick', text: 'nick' },
] as const;

export type DataScreen = (typeof CHANGES)[number]['screen'] | 'deleteDrovante' | 'deleteAccount';

/** One's own name, and the ways to change how one signs in, or to leave. */
@Component({
  selector: 'my-data',
  imports: [IonIcon, TextFieldComponent, TranslatePipe],
  templateUrl: './my-data.component.html',
  styleUrls: ['../panel-form.css', './my-data.component.css'],
})
export class MyDataComponent {
  private readonly profile = inject(OwnProfile);
  private readonly toasts = inject(Toasts);
  protected readonly user = inject(UserProvider).currentUser;
  readonly opened = output<DataScreen>();
  protected readonly changes = CHANGES;
  protected readonly icon = chevronForward;
  protected readonly names = [this.nameField('first_name', 'imie', 'given-name'), this.nameField('last_name', 'nazwisko', 'family-name')];
  /** Day, month, year. */
  protected readonly birthDate = computed(() => this.user().birth_date?.split('T')[0]!.split('-').reverse() ?? ['DD', 'MM', 'YYYY']);

  constructor() {
    // Whoever closes the sheet has left the field, too.
    inject(DestroyRef).onDestroy(() => this.names.forEach(({ save }) => void save()));
  }

  private nameField(field: 'first_name' | 'last_name', label: string, autocomplete: string) {
    const value = signal(this.user()[field] ?? '');
    let saved = value();
    const save = async (): Promise<void> => {
      const [before, text] = [saved, value().trim()];
      if (text === before) return;
      saved = text;
      try {
        await this.profile.save({ [field]: text });
      } catch (error) {
        saved = before;
        await this.toasts.failure(error);
      }
    };
    return { field, label, autocomplete, value, save };
  }
}
