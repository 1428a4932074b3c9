import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircleOutline, closeOutline, cloudOfflineOutline, videocamOutline, videocamOffOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { CallRequest } from '../request/call-request.service';
import { IncomingCall } from '../request/incoming-call.service';
import { CallButtonComponent } from '../shared/call-button/call-button.component';
import { CallStageComponent } from '../shared/call-stage/call-stage.component';

/** Somebody wants to see what the Drovante sees. */
@Component({
  selector: 'incoming-connection',
  imports: [CallButtonComponent, CallStageComponent, IonIcon, TranslatePipe],
  templateUrl: './incoming-connection.component.html',
  styleUrl: '../shared/call-stage/call-words.css',
  host: { 'role': 'dialog', 'aria-modal': 'true', '[attr.aria-label]': 'peer()?.nick' },
})
export class IncomingConnectionComponent {
  private readonly request = inject(CallRequest);
  protected readonly call = inject(IncomingCall);
  protected readonly icons = { checkmarkCircleOutline, closeOutline, cloudOfflineOutline, videocamOutline, videocamOffOutline };
  protected readonly peer = computed(() => this.request.current()?.peer);
  protected readonly phase = computed(() => this.request.current()?.phase);

  constructor() {
    // Its buttons alone end it.
    inject(Panel).mayClose = () => false;
  }
}
