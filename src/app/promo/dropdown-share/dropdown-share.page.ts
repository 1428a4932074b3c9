import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { logoInstagram, qrCodeOutline, videocamOutline } from 'ionicons/icons';
import type { ShareVideoReply } from '@contract/replies';
import { Panel } from '../../core/panels/panel';
import { Toasts } from '../../ui/toasts';
import { ApiSharing } from '../shared/api-sharing';
import { ProfileSharing } from '../shared/profile-sharing.service';

export interface ShareChoice {
  action: 'shareQR' | 'sharePromoStory' | 'sharePromoStoryInstagram';
  /** Of the video made for Instagram. */
  url?: string;
}

/** What can be shared of the own profile. It answers a choice only when that is ready. */
@Component({
  selector: 'page-dropdown-share',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div>
      <button type="button" class="list-row" (click)="panel.close({ action: 'shareQR' })">
        <ion-icon [icon]="icons.qrCodeOutline" aria-hidden="true" /><span class="text">{{ 'drovoQR' | translate }}</span>
      </button>
      <button type="button" class="list-row" (click)="choose('sharePromoStory', api.sharePromoVideo)">
        <ion-icon [icon]="icons.videocamOutline" aria-hidden="true" /><span class="text">{{ 'udostepnijPromoStory' | translate }}</span>
      </button>
      <button type="button" class="list-row" (click)="choose('sharePromoStoryInstagram', askForInstagram)">
        <ion-icon [icon]="icons.logoInstagram" aria-hidden="true" />
        <span class="text">{{ (sharing.instagram() === 'rendering' ? 'przetwarzanieFilmu' : 'Share on Instagram') | translate }}</span>
      </button>
    </div>
  `,
})
export class DropdownSharePage {
  private readonly toasts = inject(Toasts);
  protected readonly panel = inject(Panel<ShareChoice>);
  protected readonly sharing = inject(ProfileSharing);
  protected readonly api = inject(ApiSharing);
  protected readonly icons = { logoInstagram, qrCodeOutline, videocamOutline };
  protected readonly askForInstagram = () => this.sharing.renderForInstagram();

  protected async choose(action: ShareChoice['action'], ask: () => Promise<ShareVideoReply>): Promise<void> {
    try {
      const url = await this.sharing.findVideo(ask);
      if (url) this.panel.close({ action, ...(action === 'sharePromoStoryInstagram' && { url }) });
    } catch (error) {
      await this.toasts.failure(error);
    }
  }
}
