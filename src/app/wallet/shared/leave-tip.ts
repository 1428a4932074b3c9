import { accepted } from '../../core/requests/api.service';
import type { ApiTransaction } from './api-transaction';

/**
 * Answers the tip that the connection has. There is one for each: when an answer gets lost, what stands there was given,
 * and may differ from what is asked for in another attempt.
 */
export async function leaveTip(api: ApiTransaction, transactionId: number, value: number): Promise<number> {
  try {
    accepted(await api.setTipForLastDrovanteInPerson(transactionId, value));
    return value;
  } catch (error) {
    // A second tip is refused, too.
    const reply = await api.getTransactions().catch(() => null);
    const tip = reply?.transactions?.find(({ id }) => id === transactionId)?.tip;
    if (!tip) throw error;
    return tip;
  }
}
