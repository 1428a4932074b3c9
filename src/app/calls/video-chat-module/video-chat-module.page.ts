import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cameraReverseOutline } from 'ionicons/icons';
import { Call } from '../call/call';
import { CallChat } from '../call/call-chat.service';
import { CallControlComponent } from '../call/call-control/call-control.component';
import { CallMoney } from '../call/call-money.service';
import { CallScreenComponent } from '../call/call-screen/call-screen.component';
import { DrovanteCall } from '../call/drovante-call';
import { CallFarewellComponent } from '../summary/call-farewell/call-farewell.component';
import { DrovanteSummaryComponent } from '../summary/drovante-summary/drovante-summary.component';

/** A video call as the Drovante sees it: their own picture, which the client watches. */
@Component({
  selector: 'page-video-chat-module',
  imports: [CallControlComponent, CallFarewellComponent, CallScreenComponent, DrovanteSummaryComponent, TranslatePipe],
  providers: [DrovanteCall, { provide: Call, useExisting: DrovanteCall }, CallChat, CallMoney],
  template: `
    <call-screen>
      <call-control [icon]="icon" [label]="'zmienKamere' | translate" [disabled]="call.isSwitchingCamera()" (press)="call.switchCamera()" />
    </call-screen>
    @switch (call.phase()) {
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
  protected readonly call = inject(DrovanteCall);
  protected readonly icon = cameraReverseOutline;

  constructor() {
    void this.call.begin();
  }
}
