import { Component, inject, injectAsync, signal } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NavParamsService } from '../../core/nav-params.service';
import { ApiUserBlocked } from '../../core/requests/api-user-blocked';
import { QuestionComponent } from '../../ui/question/question.component';
import { Toasts } from '../../ui/toasts';

/** Asks whether to block somebody, and does it. */
@Component({
  selector: 'page-modal-block-user-question',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question
      [yes]="('zablokuj' | translate) + (isSpam() ? ' & ' + ('zglos' | translate) : '')"
      [no]="'anuluj' | translate"
      [busy]="!userId() || blocking()"
      (answered)="$event ? addUserToBlocked() : closeModal()"
    >
      {{ 'zablokowac' | translate }} <b dir="auto">{{ nick() }}</b>{{ '?' | translate }}
      <p>{{ 'tenUzytkownikNieBedzieMogl' | translate }}</p>
    </app-question>
  `,
  styles: `
    b {
      color: var(--drovo-link);
    }
    p {
      margin: 10px 0 0;
      color: var(--drovo-text-soft);
      font-size: 15px;
    }
  `,
})
export class ModalBlockUserQuestionPage {
  private readonly params = inject(NavParamsService);
  private readonly api = inject(ApiUserBlocked);
  private readonly modals = inject(ModalController);
  private readonly toasts = inject(Toasts);
  private readonly database = injectAsync(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  protected readonly userId = signal<number | null>(null);
  protected readonly nick = signal('');
  protected readonly isSpam = signal(false);
  protected readonly blocking = signal(false);

  constructor() {
    void this.read();
  }

  private async read(): Promise<void> {
    const asked = await this.params.read('nav-params-add-to-blocked');
    if (!asked) return;
    this.userId.set(asked.userId);
    this.isSpam.set(asked.isSpam === true);
    const user = asked.user ?? await (await this.database()).loadUserById(asked.userId).catch(() => null);
    this.nick.set(user?.nick ?? '');
  }

  protected async addUserToBlocked(): Promise<void> {
    this.blocking.set(true);
    try {
      await this.api.blockUser(this.userId()!);
    } catch (error) {
      this.blocking.set(false);
      await this.toasts.failure(error);
      return;
    }
    void this.toasts.show('uzytkownikZostalZablokowany');
    await this.modals.dismiss({ response: true });
  }

  protected closeModal(): void {
    void this.modals.dismiss({ response: false });
  }
}
