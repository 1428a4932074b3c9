import { Refusal } from '../../core/api.service';
import type { ApiWallet } from '../../core/requests/api-wallet';

/** The least that can be sent, in dollars. */
export const LEAST_GIFT = 0.1;

/** Money for another user. When an answer gets lost, the same amount goes out again under the same token: it moves once. */
export class Gift {
  private unanswered: { value: number; token: string } | null = null;

  constructor(private readonly api: ApiWallet) {}

  /** It may have left the wallet already, so the balance says nothing about it. */
  isUnanswered(value: number): boolean {
    return this.unanswered?.value === value;
  }

  async send(userId: number, value: number): Promise<void> {
    if (!this.isUnanswered(value)) this.unanswered = { value, token: crypto.randomUUID() };
    try {
      await this.api.sendCash(userId, value, this.unanswered!.token);
    } catch (error) {
      if (error instanceof Refusal) this.unanswered = null;
      throw error;
    }
    this.unanswered = null;
  }
}
