import { inject, Service } from '@angular/core';
import { Overlays } from '../../core/panels/overlays';

/** The backend's numbers. */
const PAGE_IDS = { terms: 1, privacy: 2, guidelines: 4 };

/** Pages that the backend writes: what the service asks of its users, and what it does with their data. */
@Service()
export class InformationPages {
  private readonly overlays = inject(Overlays);

  /** Over when the page is closed. */
  async open(page: keyof typeof PAGE_IDS): Promise<void> {
    await this.overlays.modal(() => import('../information/information.page').then(file => file.InformationPage), {
      inputs: { pageId: PAGE_IDS[page] }, isPage: true,
    });
  }

  /** What people ask, with answers. */
  async openHelp(): Promise<void> {
    await this.overlays.modal(() => import('../help-centre/help-centre.page').then(file => file.HelpCentrePage), { isPage: true });
  }
}
