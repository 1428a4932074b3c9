import { inject, Service } from '@angular/core';
import { Calls } from '../../calls/shared/calls.service';
import { Goodbyes } from '../../calls/shared/goodbyes.service';
import { Pages } from '../../core/pages/pages';
import { PhotoUploads } from '../../media/shared/photo-uploads.service';
import { Uploads } from '../../media/shared/uploads.service';
import { AppWindow } from '../../platform/app-window';

/** After a connection or a draft the app starts anew, so that nothing of it is left. */
@Service()
export class FreshStart {
  private readonly calls = inject(Calls);
  private readonly goodbyes = inject(Goodbyes);
  private readonly uploads = inject(Uploads);
  private readonly photos = inject(PhotoUploads);
  private readonly window = inject(AppWindow);
  private readonly pages = inject(Pages);

  async begin(): Promise<void> {
    const isSending = this.goodbyes.isPending() || this.uploads.areRunning() || this.photos.progress() !== null;
    // What is on its way to the server would be lost, and without a network a browser would show its own error.
    if (navigator.onLine && !isSending) return this.window.restart();
    await this.pages.openTab();
    // Somebody may have asked for the user meanwhile.
    this.calls.showPending();
  }
}
