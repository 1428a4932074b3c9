import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cameraOutline, videocamOutline } from 'ionicons/icons';
import { Editors } from '../../account/shared/editors.service';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { CircleProgressUploadComponent } from '../../media/shared/circle-progress-upload/circle-progress-upload.component';
import { OwnAvatar } from '../../media/shared/own-avatar.service';
import { PromoVideoEditor } from '../../promo/shared/promo-video-editor.service';
import { fitToText } from '../../ui/fit-to-text';
import { CreatorData } from '../drovo-creator/creator-data';

/** What brings a Drovante more clients, and nobody has to tell: steps 2 to 5. */
@Component({
  selector: 'creator-extras',
  imports: [CircleProgressUploadComponent, IonIcon, TranslatePipe],
  templateUrl: './creator-extras.component.html',
  styleUrl: './creator-extras.component.css',
})
export class CreatorExtrasComponent {
  private readonly editors = inject(Editors);
  private readonly saves = inject(OwnProfile);
  protected readonly data = inject(CreatorData);
  protected readonly avatar = inject(OwnAvatar);
  protected readonly promo = inject(PromoVideoEditor);
  protected readonly icons = { cameraOutline, videocamOutline };
  protected readonly fitToText = fitToText;
  readonly step = input.required<number>();

  protected editLanguagesModal(): void {
    void this.editors.languages(languages => this.saves.saveLanguages(languages, 'drovante'));
  }

  protected editTagsModal(): void {
    void this.editors.tags(this.data.profile().tags);
  }
}
