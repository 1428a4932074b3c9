import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { micOffOutline, micOutline } from 'ionicons/icons';
import { Call } from '../call/call';
import { CallControlComponent } from '../call/call-control/call-control.component';
import { CallMoney } from '../call/call-money.service';
import { CallScreenComponent } from '../call/call-screen/call-screen.component';
import { ClientCall } from '../call/client-call';
import { CLIENT_CONNECTION } from '../shared/paid-connection/client-connection';
import { PaidConnection } from '../shared/paid-connection/paid-connection';
import { CallFarewellComponent } from '../shared/summary/call-farewell/call-farewell.component';
import { ClientSummaryComponent } from '../shared/summary/client-summary/client-summary.component';

/** A video call as the client sees it: what the Drovante films. The client is only heard. */
@Component({
  selector: 'page-video-receiver-module',
  imports: [CallControlComponent, CallFarewellComponent, CallScreenComponent, ClientSummaryComponent, TranslatePipe],
  providers: [CLIENT_CONNECTION, ClientCall, { provide: Call, useExisting: ClientCall }, CallMoney],
  template: `
    <call-screen>
      <call-control [icon]="call.isMicrophone() ? icons.micOutline : icons.micOffOutline" [label]="'wyciszMikrofon' | translate" [pressed]="!call.isMicrophone()"
        (press)="call.switchMicrophone()" />
    </call-screen>
    @switch (connection.phase()) {
      @case ('ended') {
        <client-summary />
      }
      @case ('closing') {
        <call-farewell />
      }
    }
  `,
})
export class VideoReceiverModulePage {
  readonly connection = inject(PaidConnection);
  protected readonly call = inject(ClientCall);
  protected readonly icons = { micOffOutline, micOutline };

  constructor() {
    void this.call.begin();
  }
}
