import { Component, computed, inject, input } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { warningOutline } from 'ionicons/icons';
import { Panel } from '../../../core/panels/panel';
import { InformationPages } from '../../../help/shared/information-pages.service';
import { ApiDevice } from '../../shared/api-device';

/** The operators removed something of the user's: with the yellow card a publication, with the red one the account. */
@Component({
  selector: 'abuse-content',
  imports: [IonButton, IonIcon, TranslatePipe],
  templateUrl: './abuse-content.component.html',
  styleUrl: './abuse-content.component.css',
  host: { 'role': 'alertdialog', 'aria-labelledby': 'abuse-content-title' },
})
export class AbuseContentComponent {
  private readonly panel = inject(Panel);
  private readonly pages = inject(InformationPages);
  private readonly api = inject(ApiDevice);
  readonly card = input.required<'yellow-card' | 'red-card'>();

  protected readonly texts = computed(() => this.card() === 'red-card'
    ? ['abuseContentDeleteAccount1', 'abuseContentDeleteAccount2', 'abuseContentDeleteAccount3']
    : ['abuseContent1', 'abuseContent2', 'abuseContent3']);
  protected readonly warning = warningOutline;

  constructor() {
    this.panel.mayClose = () => false;
  }

  protected accept(): void {
    this.panel.close();
    // With the red card nobody is signed in any more who could agree.
    if (this.card() === 'yellow-card') this.api.agreeAbuseContent().catch(() => undefined);
  }

  protected openGuidelines(): void {
    this.accept();
    void this.pages.open('guidelines');
  }
}
