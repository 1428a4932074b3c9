import { computed, inject, Service, signal } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { UserProvider } from '../../core/users/user-provider';

/** How far somebody has come: no letter ordered yet, its code awaited, verified. */
export type VerificationStage = 'verifyProfile' | 'enterCode' | 'verified';

/** The way to a verified profile: a letter is ordered, and the code that it brings is entered. */
@Service()
export class Verification {
  private readonly user = inject(UserProvider);
  private readonly layers = inject(Layers);
  private readonly overlays = inject(Overlays);
  private readonly bus = inject(EventBus);

  /** Null until the account is known. */
  readonly stage = computed((): VerificationStage | null => {
    const { id, verification_request_at, verification_done_at } = this.user.currentUser();
    if (!id) return null;
    return !verification_request_at ? 'verifyProfile' : verification_done_at ? 'verified' : 'enterCode';
  });

  /** Digits of a code that hasn't been accepted yet, and why not. They outlive the screen. */
  readonly code = signal('');
  readonly refusal = signal('');

  constructor() {
    this.bus.subscribe('session:ended', () => this.forgetCode());
  }

  /** Opens the next step. */
  async goOn(): Promise<void> {
    await (this.stage() === 'verifyProfile' ? this.order() : this.enterCode());
    // Also when nothing seems done: the answer may have got lost.
    this.bus.publish('wallet:changed');
    await this.user.getMyAccountAndData().catch(() => undefined);
  }

  forgetCode(): void {
    this.code.set('');
    this.refusal.set('');
  }

  private async order(): Promise<void> {
    const isOrdered = await this.layers.open<boolean>('verify-form',
      () => import('../verify-form/verify-form.component').then(m => m.VerifyFormComponent), { kind: 'page' });
    if (isOrdered) void this.overlays.modal(() => import('../modal-verify-send/modal-verify-send.page').then(m => m.ModalVerifySendPage),
      { cssClass: ['web-center', 'question'] });
  }

  private enterCode(): Promise<void> {
    return this.layers.open('enter-code', () => import('../enter-code/enter-code.component').then(m => m.EnterCodeComponent), { kind: 'page' });
  }
}
