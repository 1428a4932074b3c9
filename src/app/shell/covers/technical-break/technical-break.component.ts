/*
 * Draws a notice over its whole container: logo, heading, two turning cogs and translated text. It
 * holds no logic, so what ends the break lies elsewhere: AccountStart waits for the socket, loads
 * the account again and restarts the window if `technicalBreak` is no longer set. The host takes
 * its accessible name from the heading, so that id and `aria-labelledby` must change together.
 */
import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { cogOutline } from 'ionicons/icons';

/** Covers everything and has no control: the app starts anew when the break is over. */
@Component({
  selector: 'technical-break',
  imports: [IonIcon, TranslatePipe],
  template: `
    <img src="assets/logo.svg" width="64" height="68" alt="Drovo" />
    <h1 id="technical-break-title">{{ 'trwajaPraceTeczniczne' | translate }}</h1>
    <div class="cogs" aria-hidden="true"><ion-icon [icon]="cog" /><ion-icon [icon]="cog" /></div>
    <p>{{ 'wprowadzamyWazneZamiany' | translate }}</p>
    <p class="soft">{{ 'zaUtrudnieniaPrzepraszamy' | translate }}<br /><strong>DrovoTeam</strong></p>
  `,
  host: { 'role': 'alertdialog', 'aria-labelledby': 'technical-break-title' },
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: grid;
      align-content: center;
      justify-items: center;
      gap: 20px;
      padding: 24px;
      text-align: center;
      background: var(--drovo-field);
      color: var(--drovo-text);
    }
    h1 {
      margin: 0;
      padding-bottom: 10px;
      font-size: 24px;
      background: var(--drovo-brand) bottom / 100% 3px no-repeat;
    }
    p {
      margin: 0;
      max-width: 34ch;
      line-height: 1.5;
    }
    .cogs {
      display: flex;
      align-items: end;
      color: var(--drovo-blue);
    }
    .cogs ion-icon {
      font-size: 76px;
      animation: turn 9s linear infinite;
    }
    .cogs ion-icon + ion-icon {
      font-size: 46px;
      animation-direction: reverse;
    }
    @keyframes turn {
      to {
        transform: rotate(1turn);
      }
    }
  `,
})
export class TechnicalBreakComponent {
  /**
   * Passed as data through `[icon]`, so no icon has to be registered by name. Both cogs share it;
   * the second is smaller and turns backwards.
   */
  protected readonly cog = cogOutline;
}
