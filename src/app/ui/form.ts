import { ElementRef, inject, signal } from '@angular/core';
import type { Reply } from '@contract/records';
import { Toasts } from './toasts';

/**
 * What sending a form needs: it takes no second tap while it is on its way, what is wrong stands beside the fields, and a
 * toast says the rest. It belongs to the component whose element holds the form: `readonly form = new Form()`.
 */
export class Form {
  private readonly toasts = inject(Toasts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly errors = signal<NonNullable<Reply['errors']>>({});
  readonly isSending = signal(false);

  /** The first message about a field. */
  error(field: string): string | null {
    return [this.errors()[field]].flat()[0] || null;
  }

  /** `send` answers the reply that refused the form, or nothing when all went well. */
  async submit(send: () => Promise<Reply | void>): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    const refused = await send().then(reply => reply && { reply }, (error: { reply?: Reply }) => error);
    this.isSending.set(false);
    this.errors.set(refused?.reply?.errors ?? {});
    if (refused && !await this.saysIt()) await this.toasts.failure(refused);
  }

  /** Leads to the first faulty field once its message is drawn. False when the form has no place for any. */
  private async saysIt(): Promise<boolean> {
    const before = document.activeElement;
    await new Promise(requestAnimationFrame);
    const fault = this.element.querySelector<HTMLElement>('[aria-invalid=true]');
    const message = this.element.querySelector('[role=alert]');
    // Whoever types in another field by then stays there.
    if (document.activeElement === before || document.activeElement === document.body) fault?.focus();
    // It stands below the field, and may still be out of sight.
    message?.scrollIntoView({ block: 'nearest' });
    return !!(fault ?? message);
  }
}
