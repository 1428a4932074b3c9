import { inject, Service } from '@angular/core';
import type { Reply, TransactionRecord, WalletEntry } from '@contract/records';
import type { LatestTransactionReply, PendingReply, SavedVideo } from '@contract/replies';
import { accepted, ApiService, query } from '../../core/requests/api.service';

/** So long after its request money may still turn up in the wallet's history. */
export const ON_ITS_WAY_MS = 120_000;

/** The wallet's history, the latest connection with its tip and video, and what is pending. */
@Service()
export class ApiTransaction {
  private readonly api = inject(ApiService);

  /**
   * The running connection, which has no transaction yet, or the one that has ended last. While a request rings here, it is the
   * last one's transaction beside the price of the new one.
   */
  latest = async () => {
    const { transaction, connection } = await this.api.getAuthenticated<LatestTransactionReply>('/transaction-history/latest');
    return { connection, transaction: transaction === 'null' ? null : transaction };
  };
  /** Answers a refusal as well: its `message` is shown in the tip box. */
  setTipForLastDrovanteInPerson = (transactionId: number, tip: number) =>
    this.api.postAuthenticated<Reply>(`/transaction-history/latest/tip/${transactionId}`, { tip });
  /** `video` is the name of the recorded call. */
  updateLatestWithVideo = (video: string) =>
    this.api.postAuthenticated<Reply>('/transaction-history/latest/video', { video }).then(accepted);
  savedMovies = () => this.api.getAuthenticated<{ history: SavedVideo[] }>('/transaction-history/video');
  deleteSavedMovie = (video: string) =>
    this.api.deleteAuthenticated<Reply>(`/transaction-history/video/${encodeURIComponent(video)}`).then(accepted);
  /** All that has moved money, a page at a time. */
  getAll = (page?: number | null) =>
    this.api.getAuthenticated<{ transactions: WalletEntry[] }>(`/transaction-history/latest/all${query({ page: page ?? 1 })}`);
  /** From the newest line to the first page that `isEnough`, or to the end. */
  async newest(isEnough: (page: WalletEntry[]) => boolean): Promise<WalletEntry[]> {
    const lines = new Map<number, WalletEntry>();
    for (let page = 1, known = -1; lines.size > known; page++) {
      known = lines.size;
      const { transactions } = await this.getAll(page);
      for (const line of transactions) lines.set(line.id, line);
      if (isEnough(transactions)) break;
    }
    return [...lines.values()];
  }
  getLastFive = () => this.api.getAuthenticated<{ transactions: TransactionRecord[] }>('/transaction-history/latest/five');
  getTransactions = () => this.api.getAuthenticated<{ transactions: TransactionRecord[] }>('/user/transaction/');

  checkPendingConnection = () => this.api.postAuthenticated<PendingReply>('/connection/incoming/check/');
  /** Said by the Drovante alone. A `price` is the hourly price of the running connection from now on. */
  bothAreOnline = (drovante: number, client: number) =>
    this.api.postAuthenticated<Reply & { price?: number | null }>('/connection/both-online/', { user1: drovante, user2: client }).then(accepted);
}
