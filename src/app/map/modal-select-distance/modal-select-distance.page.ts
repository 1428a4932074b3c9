/*
 * Lets one of five radii be chosen and closes the panel with it. The radius stored in the
 * navigation parameters is ticked first; a tap on a choice sets `distance` and closes at once,
 * while the button at the foot closes with whatever is set already.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NavParamsService } from '../../core/pages/nav-params.service';
import { Panel } from '../../core/panels/panel';

/** Chooses a search radius. Answers the km as a text, empty for none. */
@Component({
  selector: 'page-modal-select-distance',
  imports: [IonButton, TranslatePipe],
  template: `
    <div class="narrow" role="radiogroup" aria-labelledby="distance-title">
      <h1 id="distance-title">{{ 'dystansWyszukiwania' | translate }}</h1>
      @for (choice of choices; track choice) {
        <button type="button" role="radio" [attr.aria-checked]="choice === distance()" (click)="distanceSet(choice)">
          <bdi dir="ltr">{{ choice ? choice + 'km' : '-' }}</bdi>
        </button>
      }
      <ion-button class="main-action" expand="block" (click)="acceptDistance()">{{ 'Wybierz' | translate }}</ion-button>
    </div>
  `,
  styles: `
    :host {
      background: var(--drovo-surface);
    }
    .narrow {
      display: grid;
      align-content: center;
      gap: 4px;
      padding: 20px;
    }
    h1 {
      margin: 0 0 12px;
      font-size: 20px;
      text-align: center;
    }
    button {
      min-height: 48px;
      border-radius: var(--drovo-radius);
    }
    [aria-checked='true'] {
      background: var(--drovo-field);
      font-weight: 700;
    }
    ion-button {
      margin-top: 12px;
    }
  `,
})
export class ModalSelectDistancePage {
  /**
   * The type argument exists only for the compiler and types what `close` takes; the injected
   * token is `Panel` itself.
   */
  private readonly panel = inject(Panel<{ distance: string }>);
  protected readonly distance = signal('');
  /**
   * Texts, because the template compares them with `distance` by `===`. The empty one is shown as
   * '-', '10' as '10km'.
   */
  protected readonly choices = ['', '10', '20', '30', '40'];

  constructor() {
    // A stored number 20 becomes '20' and ticks that choice; a missing value becomes '' and ticks
    // '-'. A stored 15 would tick none, yet the button would still answer '15'.
    void inject(NavParamsService).read('nav-params-select-distance').then(stored => this.distance.set(String(stored?.distance ?? '')));
  }

  protected distanceSet(distance: string): void {
    // Set first, as `acceptDistance` reads the answer from the signal.
    this.distance.set(distance);
    this.acceptDistance();
  }

  protected acceptDistance(): void {
    void this.panel.close({ distance: this.distance() });
  }
}
