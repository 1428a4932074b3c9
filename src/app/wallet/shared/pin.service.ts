import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import { type Load, Overlays } from '../../core/panels/overlays';
import { isUnknown } from '../../core/requests/api.service';
import { Toasts } from '../../ui/toasts';
import { ApiPin } from './api-pin';

/** The four digits that guard where one's money goes. For a few minutes after a right PIN the backend accepts what it guards. */
@Service()
export class Pin {
  private readonly api = inject(ApiPin);
  private readonly overlays = inject(Overlays);
  private readonly toasts = inject(Toasts);

  /** Asks for the PIN; whoever has none sets one. True: go on. */
  async confirm(): Promise<boolean> {
    try {
      const exists = await this.exists();
      if (exists === null) return true;
      return await (exists ? this.ask(() => import('../modal-pin/modal-pin.page').then(m => m.ModalPinPage)) : this.register());
    } catch (error) {
      await this.toasts.failure(error);
      return false;
    }
  }

  /** Sends what the backend may want the PIN for. Who is asked and gives it doesn't notice that it went out twice. */
  async allow(send: () => Promise<Reply>): Promise<Reply> {
    const reply = await send();
    return reply.error === 'pin' && await this.confirm() ? send() : reply;
  }

  /** Null where the server keeps no PINs, and so asks for none. Fails when nobody answers. */
  exists(): Promise<boolean | null> {
    return this.api.exists().catch((error: unknown) => {
      if (isUnknown(error)) return null;
      throw error;
    });
  }

  /** For whoever has none yet. */
  register(): Promise<boolean> {
    return this.ask(() => import('../modal-register-pin/modal-register-pin.page').then(m => m.ModalRegisterPinPage));
  }

  change(): Promise<boolean> {
    return this.ask(() => import('../modal-change-pin/modal-change-pin.page').then(m => m.ModalChangePinPage));
  }

  private ask(load: Load): Promise<boolean> {
    return this.overlays.ask(load);
  }
}
