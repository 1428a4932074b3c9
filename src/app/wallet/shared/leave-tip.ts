import { Refusal } from '../../core/requests/api.service';
import type { ApiTransaction } from './api-transaction';

/**
 * Answers the tip that the connection has. There is one for each: when an answer gets lost, what stands there was given,
 * and may differ from what is asked for in another attempt.
 */
export async function leaveTip(api: ApiTransaction, transactionId: number, value: number): Promise<number> {
  try {
    const reply = await api.setTipForLastDrovanteInPerson(transactionId, value);
    if (reply.status !== 'ok') throw new Refusal(reply);
    return value;
  } catch (error) {
    const { transactions } = await api.getTransactions().catch(() => ({ transactions: [] }));
    const tip = transactions.find(({ id }) => id === transactionId)?.tip;
    if (!tip) throw error;
    return tip;
  }
}
