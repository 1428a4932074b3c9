import { Component, computed, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircleOutline, closeOutline, videocamOutline, videocamOffOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { CallRequest } from '../request/call-request.service';
import { OutgoingCall } from '../request/outgoing-call.service';
import { CallButtonComponent } from '../shared/call-button/call-button.component';
import { CallStageComponent } from '../shared/call-stage/call-stage.component';

/** The caller waits: first for their own second thoughts, then for the answer. */
@Component({
  selector: 'waiting-connection',
  imports: [CallButtonComponent, CallStageComponent, IonIcon, TranslatePipe],
  templateUrl: './waiting-connection.component.html',
  styleUrl: '../shared/call-stage/call-words.css',
  host: { 'role': 'dialog', 'aria-modal': 'true', '[attr.aria-label]': 'peer()?.nick' },
})
export class WaitingConnectionComponent {
  private readonly request = inject(CallRequest);
  protected readonly call = inject(OutgoingCall);
  protected readonly icons = { checkmarkCircleOutline, closeOutline, videocamOutline, videocamOffOutline };
  protected readonly peer = computed(() => this.request.current()?.peer);
  protected readonly phase = computed(() => this.request.current()?.phase);
  /** Dollars a minute. */
  protected readonly price = computed(() => {
    const { drovantion_price, price_per_minute = 0 } = this.peer() ?? {};
    return (drovantion_price === undefined ? price_per_minute : drovantion_price / 60).toFixed(2);
  });

  constructor() {
    // Its buttons alone end it.
    inject(Panel).mayClose = () => false;
  }
}
