import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { IonButton, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';
import { PlaceFieldComponent } from '../../account/shared/place-field/place-field.component';
import { PriceFieldComponent } from '../../account/shared/price-field/price-field.component';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { UploadStripComponent } from '../../media/shared/upload-strip/upload-strip.component';
import { Uploads } from '../../media/shared/uploads.service';
import { ProfileQuestions } from '../../profiles/shared/profile-questions.service';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { WideLogoComponent } from '../../ui/wide-logo/wide-logo.component';
import { CreatorExtrasComponent } from '../creator-extras/creator-extras.component';
import { CreatorFinishComponent } from '../creator-finish/creator-finish.component';
import { CreatorIntroComponent } from '../creator-intro/creator-intro.component';
import { CreatorPersonComponent } from '../creator-person/creator-person.component';
import { DrovanteProfile } from '../shared/drovante-profile.service';
import { CreatorData } from './creator-data';

/** Leads a client to a Drovante's profile: three slides with what has to be told, then six steps. */
@Component({
  selector: 'drovo-creator',
  imports: [
    CreatorExtrasComponent, CreatorFinishComponent, CreatorIntroComponent, CreatorPersonComponent, FailurePanelComponent, IonButton, IonIcon,
    IonSpinner, PageHeaderComponent, PlaceFieldComponent, PriceFieldComponent, TranslatePipe, UploadStripComponent,
    WideLogoComponent,
  ],
  providers: [CreatorData],
  templateUrl: './drovo-creator.component.html',
  styleUrl: './drovo-creator.component.css',
  host: { 'class': 'rising', 'data-toasts-top': '' },
})
export class DrovoCreatorComponent {
  private readonly user = inject(UserProvider);
  private readonly questions = inject(ProfileQuestions);
  private readonly uploads = inject(Uploads);
  private readonly drovante = inject(DrovanteProfile);
  private readonly finish = viewChild(CreatorFinishComponent);
  protected readonly panel = inject(Panel);
  protected readonly data = inject(CreatorData);
  protected readonly icon = checkmarkOutline;

  /** Nothing is typed into fields whose values are still on their way. */
  protected readonly account = resource({
    loader: async () => {
      await this.user.getMyAccountAndData();
      this.data.begin();
      return true;
    },
  });
  /** The slide, from 1; 4 once they are over. */
  protected readonly preStep = signal(1);
  protected readonly step = signal(1);
  protected readonly canGoOn = computed(() => this.step() > 1 || this.data.isComplete());

  constructor() {
    this.panel.mayClose = () => {
      if (!this.account.hasValue()) return true;
      if (!this.finish()?.form.isSending()) this.goBack();
      return false;
    };
  }

  protected changeSlide(preStep: number): void {
    this.preStep.set(preStep);
    if (preStep > 3) this.increaseStep();
  }

  protected increaseStep(tap?: MouseEvent): void {
    // A double tap is meant for one step.
    if ((tap && tap.detail > 1) || !this.canGoOn()) return;
    this.step.update(step => step + 1);
    if (this.step() === 6) this.drovante.finishCreator();
  }

  protected goBack(): void {
    // What is just being typed is saved: the phone's button leaves the field as it is.
    (document.activeElement as HTMLElement | null)?.blur();
    if (this.preStep() > 1 && this.preStep() <= 3) this.preStep.update(slide => slide - 1);
    else if (this.step() > 1) this.step.update(step => step - 1);
    else void this.leave();
  }

  protected async leave(): Promise<void> {
    // A video that arrives later would bring back what is deleted.
    if (!this.uploads.isFree('promo_video')) return;
    if (await this.questions.leaveCreator(() => this.drovante.delete())) this.panel.close();
  }
}
