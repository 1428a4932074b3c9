import { Component, computed, inject } from '@angular/core';
import { IonIcon, IonProgressBar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { trophyOutline } from 'ionicons/icons';
import { UserProvider } from '../../core/users/user-provider';
import { profileScore } from '../shared/profile-score';

/** For a profile that lacks nothing. */
@Component({
  selector: 'profile-congratulation',
  imports: [IonIcon, IonProgressBar, TranslatePipe],
  template: `
    <h1>{{ 'gratulacje' | translate }}</h1>
    <ion-icon [icon]="icon" aria-hidden="true" />
    <p>{{ 'twojjProfilJestGotowy' | translate }} <bdi dir="ltr">{{ score() }}%</bdi></p>
    <ion-progress-bar color="success" [value]="score() / 100" />
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 12px;
      padding-bottom: 16px;
      text-align: center;
    }
    h1,
    p {
      margin: 0;
    }
    h1 {
      font-size: 24px;
      text-transform: uppercase;
    }
    ion-icon {
      padding: 26px;
      border-radius: 50%;
      background: var(--drovo-field);
      color: var(--drovo-active);
      font-size: 44px;
    }
    p {
      color: var(--drovo-active-text);
      font-weight: 600;
    }
    ion-progress-bar {
      height: 8px;
      border-radius: 4px;
    }
  `,
})
export class CongratulationComponent {
  private readonly user = inject(UserProvider).currentUser;
  protected readonly score = computed(() => profileScore(this.user()));
  protected readonly icon = trophyOutline;
}
