import { Component, computed, inject, injectAsync, signal } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { MessengerChannel } from '../../chat/shared/messenger-channel.service';
import { NavParamsService } from '../../core/nav-params.service';
import { QuestionComponent } from '../../ui/question/question.component';
import type { ConfirmationKind } from '../shared/confirmation.service';

/** Keys of the question's parts, and of the yes button. */
const QUESTIONS: Record<ConfirmationKind, [question: string[], yes: string]> = {
  logout: [['wyloguj'], 'tak'],
  quit: [['czyNaPewnoChceszWyjsc'], 'tak'],
  ConfirmAvatarRemovePage: [['usunZdjecieProfilowe'], 'tak'],
  ConfirmVideoRemovePage: [['usunVideo'], 'tak'],
  ConfirmPromoStoryRemovePage: [['usunPromoStory'], 'tak'],
  clearHistorySearch: [['wyczyscHistorieWyszukiwanPytanie'], 'takWyczysc'],
  clearHistoryMessage: [['wyczyscHistorieWiadomosciPytanie'], 'takWyczysc'],
  clearHistoryNotification: [['wyczyscHistoriePowiadomienPytanie'], 'takWyczysc'],
  clearHistoryCall: [['wyczyscHistorieSpisuPolaczenPytanie'], 'takWyczysc'],
  deleteBlockedUser: [['odblokowacUzytkownika'], 'odblokuj'],
  deleteFavouriteUser: [['czyNapewnoChesz', 'usunacZUlubionych'], 'tak'],
};

/** Shows the question of its kind and answers yes or no. */
@Component({
  selector: 'page-modal-settings-confirmation',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    @if (asked(); as keys) {
      <app-question [yes]="keys[1] | translate" [no]="'anuluj' | translate" (answered)="answer($event)">
        @for (key of keys[0]; track key) {{{ $first ? '' : ' ' }}{{ key | translate }}}
        @if (userNick()) {{{ ' ' }}<b dir="auto">{{ userNick() }}</b>}{{ '?' | translate }}
        @if (losesMessages()) {
          <p class="soft">{{ 'niewyslaneWiadomosciPrzepadna' | translate }}</p>
        }
      </app-question>
    }
  `,
  styles: `
    b {
      color: var(--drovo-link);
    }
    p {
      margin: 8px 0 0;
      font-size: 14px;
    }
  `,
})
export class ModalSettingsConfirmationPage {
  private readonly params = inject(NavParamsService);
  private readonly modals = inject(ModalController);
  private readonly database = injectAsync(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  protected readonly asked = signal<[string[], string] | null>(null);
  protected readonly userNick = signal('');
  private readonly unsent = inject(MessengerChannel).unsent;
  protected readonly losesMessages = computed(() => this.asked() === QUESTIONS.logout && this.unsent().length > 0);

  constructor() {
    void this.read();
  }

  private async read(): Promise<void> {
    const { modalPage, userId, user } = await this.params.read('nav-params-modal-confirmation') ?? {};
    this.asked.set(QUESTIONS[modalPage as ConfirmationKind] ?? null);
    if (!userId) return;
    // The question can be answered without the name.
    const about = user ?? await (await this.database()).loadUserById(userId).catch(() => null);
    this.userNick.set(about?.nick ?? '');
  }

  protected answer(response: boolean): void {
    void this.modals.dismiss({ response });
  }
}
