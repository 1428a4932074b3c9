import { Component, inject, input } from '@angular/core';
import { IonSpinner, IonToggle } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { ConfigSwitch } from '@contract/words';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { Configuration } from '../shared/configuration.service';

export interface SwitchRow {
  field: ConfigSwitch;
  /** A dictionary key. */
  text: string;
}

/** Switches of the configuration, each saved when it is flipped. */
@Component({
  selector: 'config-switches',
  imports: [FailurePanelComponent, IonSpinner, IonToggle, TranslatePipe],
  template: `
    @if (config.hasValue()) {
      @for (row of rows(); track row.field) {
        <ion-toggle class="list-row" justify="space-between" [checked]="!!config.value()[row.field]"
          (ionChange)="configuration.save(row.field, $event.detail.checked)">{{ row.text | translate }}</ion-toggle>
      }
    } @else if (config.error()) {
      <app-failure-panel (retry)="config.reload()" />
    } @else {
      <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    ion-spinner {
      display: block;
      margin: 40px auto;
    }
  `,
})
export class ConfigSwitchesComponent {
  protected readonly configuration = inject(Configuration);
  protected readonly config = this.configuration.current;
  readonly rows = input.required<readonly SwitchRow[]>();
}
