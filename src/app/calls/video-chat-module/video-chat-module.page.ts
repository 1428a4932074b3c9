import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cameraReverseOutline } from 'ionicons/icons';
import { Call } from '../call/call';
import { CallControlComponent } from '../call/call-control/call-control.component';
import { CallMoney } from '../call/call-money.service';
import { CallScreenComponent } from '../call/call-screen/call-screen.component';
import { DrovanteCall } from '../call/drovante-call';
import { DROVANTE_CONNECTION } from '../shared/paid-connection/drovante-connection';
import { PaidConnection } from '../shared/paid-connection/paid-connection';
import { CallFarewellComponent } from '../shared/summary/call-farewell/call-farewell.component';
import { DrovanteSummaryComponent } from '../shared/summary/drovante-summary/drovante-summary.component';

/** A video call as the Drovante sees it: their own picture, which the client watches. */
@Component({
  selector: 'page-video-chat-module',
  imports: [CallControlComponent, CallFarewellComponent, CallScreenComponent, DrovanteSummaryComponent, TranslatePipe],
  providers: [DROVANTE_CONNECTION, DrovanteCall, { provide: Call, useExisting: DrovanteCall }, CallMoney],
  template: `
    <call-screen>
      <call-control [icon]="icon" [label]="'zmienKamere' | translate" [disabled]="call.isSwitchingCamera()" (press)="call.switchCamera()" />
    </call-screen>
    @switch (connection.phase()) {
      @case ('ended') {
        <drovante-summary />
      }
      @case ('closing') {
        <call-farewell />
      }
    }
  `,
})
export class VideoChatModulePage {
  readonly connection = inject(PaidConnection);
  protected readonly call = inject(DrovanteCall);
  protected readonly icon = cameraReverseOutline;

  constructor() {
    void this.call.begin();
  }
}
