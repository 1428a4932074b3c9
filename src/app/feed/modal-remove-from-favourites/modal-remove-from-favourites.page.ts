import { Component, inject, injectAsync, signal } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NavParamsService } from '../../core/nav-params.service';
import { ApiFavourites } from '../../core/requests/api-favourites';
import { QuestionComponent } from '../../ui/question/question.component';
import { Toasts } from '../../ui/toasts';

/** Asks whether to stop following somebody, and does it. */
@Component({
  selector: 'page-modal-remove-from-favourites',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question
      [yes]="'takUsun' | translate"
      [no]="'anuluj' | translate"
      [busy]="!userId() || removing()"
      (answered)="$event ? deleteUserFromFavourites() : closeModal()"
    >
      {{ 'czyChceszUsunacZUlubionych' | translate }} <b dir="auto">{{ nick() }}</b>{{ '?' | translate }}
    </app-question>
  `,
  styles: `
    b {
      color: var(--drovo-link);
    }
  `,
})
export class ModalRemoveFromFavouritesPage {
  private readonly params = inject(NavParamsService);
  private readonly api = inject(ApiFavourites);
  private readonly modals = inject(ModalController);
  private readonly toasts = inject(Toasts);
  private readonly database = injectAsync(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  protected readonly userId = signal<number | null>(null);
  protected readonly nick = signal('');
  protected readonly removing = signal(false);

  constructor() {
    this.open().catch(error => this.toasts.failure(error));
  }

  private async open(): Promise<void> {
    const asked = await this.params.read('nav-params-remove-from-favourite');
    if (!asked) return;
    this.userId.set(asked.userId);
    const user = asked.user ?? await (await this.database()).loadUserById(asked.userId);
    this.nick.set(user.nick);
  }

  protected async deleteUserFromFavourites(): Promise<void> {
    this.removing.set(true);
    try {
      await this.api.removefromFavourites(this.userId()!);
    } catch (error) {
      this.removing.set(false);
      await this.toasts.failure(error);
      return;
    }
    void this.toasts.show('uzytkownikZostalUsunietyZUlubionych');
    await this.modals.dismiss({ response: true });
  }

  protected closeModal(): void {
    void this.modals.dismiss();
  }
}
