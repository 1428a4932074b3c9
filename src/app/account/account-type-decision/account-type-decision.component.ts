import { Component, computed, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { darkenStatusBar } from '../../core/panels/in-sight';
import { UserProvider } from '../../core/users/user-provider';
import { ApiDrovante } from '../../drovante/shared/api-drovante';
import { Form } from '../../ui/form';
import { WideLogoComponent } from '../../ui/wide-logo/wide-logo.component';

/** Asks a new user once which role to take. */
@Component({
  selector: 'account-type-decision',
  imports: [IonButton, TranslatePipe, WideLogoComponent],
  templateUrl: './account-type-decision.component.html',
  styleUrl: './account-type-decision.component.css',
  host: { id: 'userAccountTypeDecision' },
})
export class AccountTypeDecisionComponent {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiDrovante);
  private readonly translate = inject(TranslateService);
  protected readonly form = new Form();
  /** The choice is stored. */
  readonly showMyAccount = output();
  readonly showCreator = output();

  protected readonly question = computed(() =>
    (this.translate.instant('wybierzKimChceszByc') as string).replace('[nick]', this.user.currentUser().nick));

  constructor() {
    darkenStatusBar();
  }

  protected choose(role: 'client' | 'drovante'): Promise<void> {
    return this.form.submit(async () => {
      await this.api.setDecisionInMyAccount();
      (role === 'client' ? this.showMyAccount : this.showCreator).emit();
      this.user.change({ account_first_enter_decision: false });
    });
  }
}
