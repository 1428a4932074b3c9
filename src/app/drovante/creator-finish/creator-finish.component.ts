import { Component, computed, inject, output, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { pause } from '../../platform/pause';
import { FreshStart } from '../../shell/shared/fresh-start.service';
import { Form } from '../../ui/form';
import { NickTextComponent } from '../../ui/nick-text/nick-text.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { CreatorData } from '../drovo-creator/creator-data';
import { DrovanteProfile } from '../shared/drovante-profile.service';
import { profileScore } from '../shared/profile-score';

/** The last step: how complete the profile is, and whether it is published, kept for later or given up. */
@Component({
  selector: 'creator-finish',
  imports: [IonButton, IonSpinner, NickTextComponent, TranslatePipe],
  templateUrl: './creator-finish.component.html',
  styleUrl: './creator-finish.component.css',
})
export class CreatorFinishComponent {
  private readonly drovante = inject(DrovanteProfile);
  private readonly freshStart = inject(FreshStart);
  private readonly toasts = inject(Toasts);
  private readonly panel = inject(Panel);
  protected readonly data = inject(CreatorData);
  readonly form = new Form();
  readonly left = output();
  protected readonly profileProgress = computed(() => profileScore(this.data.profile()));
  protected readonly isPublishing = signal(false);
  protected readonly isShowCancelButtons = signal(false);

  protected publishProfile(): void {
    this.isPublishing.set(true);
    void this.form.submit(async () => {
      await this.data.saveAll();
      await this.drovante.publish();
      this.panel.close();
    }).finally(() => this.isPublishing.set(false));
  }

  protected saveDraft(): void {
    void this.form.submit(async () => {
      await this.data.saveAll();
      await this.drovante.saveDraft();
      await this.toasts.show('wersjaRoboczaZapisana', TOAST_MS.success);
      // Long enough to read it.
      await pause(TOAST_MS.note);
      await this.freshStart.begin();
    });
  }
}
