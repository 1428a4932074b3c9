import { Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The app started, and the backend could not be reached. */
@Component({
  selector: 'offline-screen',
  imports: [TranslatePipe],
  template: `
    <h1>{{ 'missingNetwork' | translate }}</h1>
    <p>{{ 'bladWykonywaniaZapytania' | translate }}</p>
    <button type="button" (click)="refresh.emit()">{{ 'odswiez' | translate }}</button>
  `,
  host: { class: 'dark-cover', role: 'alert' },
  styles: `
    button {
      min-width: 160px;
      min-height: 50px;
      margin-top: 12px;
      border-radius: var(--drovo-radius-pill);
      background: var(--drovo-brand);
      color: var(--drovo-on-brand);
      font-weight: 600;
    }
  `,
})
export class OfflineScreenComponent {
  readonly refresh = output();
}
