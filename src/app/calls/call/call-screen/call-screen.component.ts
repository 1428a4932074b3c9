import { Component, computed, inject, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { MaskitoDirective } from '@maskito/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { batteryHalfOutline, callOutline, cashOutline, chatbubbleOutline } from 'ionicons/icons';
import { SocketChannel } from '../../../core/events/socket-channel';
import { darkenStatusBar } from '../../../core/panels/in-sight';
import { Confirmation } from '../../../settings/shared/confirmation.service';
import { AMOUNT_MASK } from '../../../ui/amount-mask';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { MoneyPanels } from '../../../wallet/shared/money-panels.service';
import { ConnectionMessagesComponent } from '../../shared/chat/connection-messages/connection-messages.component';
import { MessageBarComponent } from '../../shared/chat/message-bar/message-bar.component';
import { ConnectionChat } from '../../shared/paid-connection/connection-chat.service';
import { PaidConnection } from '../../shared/paid-connection/paid-connection';
import { Call } from '../call';
import { CallControlComponent } from '../call-control/call-control.component';
import { CallMoney } from '../call-money.service';

/** The running call: the picture fills the screen, and everything else floats over it. The page adds its own control. */
@Component({
  selector: 'call-screen',
  imports: [AvatarComponent, CallControlComponent, ConnectionMessagesComponent, IonIcon, IonSpinner, MaskitoDirective, MessageBarComponent, TranslatePipe],
  templateUrl: './call-screen.component.html',
  styleUrls: ['./call-screen.component.css', './call-panels.css'],
})
export class CallScreenComponent {
  protected readonly call = inject(Call);
  protected readonly connection = inject(PaidConnection);
  protected readonly chat = inject(ConnectionChat);
  protected readonly money = inject(CallMoney);
  private readonly socket = inject(SocketChannel);
  private readonly confirmation = inject(Confirmation);
  protected readonly wallet = inject(MoneyPanels);
  protected readonly icons = { batteryHalfOutline, callOutline, cashOutline, chatbubbleOutline };
  protected readonly mask = AMOUNT_MASK;

  private readonly isHidden = signal(false);
  /** A tap on the picture leaves nothing but that and the messages. Price and time stay readable in the energy saver. */
  protected readonly areControlsShown = computed(() =>
    this.connection.phase() === 'running' && !this.isHidden() && !this.call.energySaver());
  protected readonly hasPicture = signal(false);
  /** Why there is nothing to see, a dictionary key. */
  protected readonly problem = computed(() =>
    this.call.connectionErrorType() ?? (this.connection.side === 'client' && this.connection.phase() === 'running' && !this.hasPicture() ? 'doingConnection' : null));
  protected readonly bubbles = computed(() => this.chat.chats().filter(({ hidden }) => this.chat.showChat() || !hidden));

  constructor() {
    // The summary, which is light, covers it.
    darkenStatusBar(() => this.connection.phase() !== 'ended');
  }

  protected clickVideoOverlay(): void {
    if (this.call.energySaver()) return;
    this.isHidden.update(hidden => !hidden);
    this.money.close();
  }

  protected clickEnergySaver(): void {
    this.call.switchEnergySaver();
  }

  protected endTransmissionConfirm(): void {
    void this.socket.emitAcknowledged('connection-test', { test: 1 });
    void this.confirmation.ask('endTransmission', () => this.call.endVideoChat());
  }
}
