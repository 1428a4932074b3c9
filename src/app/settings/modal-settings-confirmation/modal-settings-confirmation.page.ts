import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MessengerChannel } from '../../chat/shared/messenger-channel.service';
import { UnsentPictures } from '../../chat/shared/unsent-pictures.service';
import { PhotoUploads } from '../../media/shared/photo-uploads.service';
import { Uploads } from '../../media/shared/uploads.service';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { QuestionComponent } from '../../ui/question/question.component';
import type { ConfirmationKind } from '../shared/confirmation.service';

/** Keys of the question's parts, and of the yes button. */
const QUESTIONS: Record<ConfirmationKind, [question: string[], yes: string]> = {
  logout: [['wyloguj'], 'tak'],
  quit: [['czyNaPewnoChceszWyjsc'], 'tak'],
  endTransmission: [['czyJestesPewnyZeChcesz', 'zakonczycTransmisje'], 'tak'],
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

/** Shows the question of its kind. */
@Component({
  selector: 'page-modal-settings-confirmation',
  imports: [NickTextComponent, QuestionComponent, TranslatePipe],
  template: `
    <app-question [yes]="asked()[1] | translate" [no]="'anuluj' | translate" [run]="run()">
      @if (userNick()) {
        <nick-text [text]="asked()[0][0]!" [nick]="userNick()" />
      } @else {
        @for (key of asked()[0]; track key) {{{ $first ? '' : ' ' }}{{ key | translate }}}{{ '?' | translate }}
      }
      @if (losesFiles()) {
        <p class="soft">{{ 'trwaPrzesylaniePliku' | translate }}</p>
      }
      @if (losesMessages()) {
        <p class="soft">{{ 'niewyslaneWiadomosciPrzepadna' | translate }}</p>
      }
    </app-question>
  `,
  styles: `
    p {
      margin: 8px 0 0;
      font-size: 14px;
    }
  `,
})
export class ModalSettingsConfirmationPage {
  readonly modalPage = input.required<ConfirmationKind>();
  readonly run = input<() => unknown>();
  readonly userNick = input<string>();
  private readonly uploads = inject(Uploads);
  private readonly photos = inject(PhotoUploads);
  private readonly unsent = inject(MessengerChannel).unsent;
  private readonly unsentPictures = inject(UnsentPictures).all;
  protected readonly asked = computed(() => QUESTIONS[this.modalPage()]);
  protected readonly losesFiles = computed(() =>
    this.modalPage() === 'logout' && (this.uploads.areRunning() || this.photos.progress() !== null));
  protected readonly losesMessages = computed(() => this.modalPage() === 'logout' && this.unsent().length + this.unsentPictures().length > 0);
}
