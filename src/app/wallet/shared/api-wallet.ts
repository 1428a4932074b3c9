import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { CardSession, PayoutReply, PendingPayment, TopUpReply, TransferOutcome, WalletSummary } from '@contract/replies';
import { accepted, ApiService } from '../../core/requests/api.service';

/** The own balance and what changes it. Amounts are dollars. */
@Service()
export class ApiWallet {
  private readonly api = inject(ApiService);

  getWallet = () => this.api.getAuthenticated<WalletSummary>('/wallet/');

  addToWallet = (value: number, paymentId: string) =>
    this.api.postAuthenticated<Reply>('/wallet/add', { value, paymentId }).then(accepted);
  /** `providerRecord` is the JSON text of what the payment provider answered. */
  addToWalletPayPal = (value: number, paymentId: string, providerRecord: string) =>
    this.api.postAuthenticated<Reply>('/wallet/add', { value, paymentId, paypal_response: providerRecord }).then(accepted);
  /** Answers a refusal as well: "error" means that the amount exceeds what can be added today. */
  checkValidationOfAddCashToWallet = (amount: number) =>
    this.api.postAuthenticated<TopUpReply | null>('/wallet/validate/add-cash', { amount });
  prepareAddMoneyWithStripeSession = (value: number) =>
    this.api.postAuthenticated<Reply & { session: CardSession }>('/wallet/prepare-stripe', { value }).then(accepted);
  verifyAddMoneyWithStripeSession = (token: string, value: number) =>
    this.api.postAuthenticated<Reply>('/wallet/verify-stripe', { token, value }).then(accepted);
  checkPaymentsInProgressOrErrored = () => this.api.getAuthenticated<{ data?: PendingPayment[] | null }>('/wallet/payment-processing');
  paymentProcessingShownByUser = (id: number) =>
    this.api.postAuthenticated<Reply>(`/wallet/payment-processing-shown/${id}`).then(accepted);

  /** Asks whether so much can be paid out; the order follows. */
  withdrawFromWallet = (value: number) => this.api.postAuthenticated<PayoutReply | null>('/transaction-history/payout', { value })
    .then(reply => accepted({ status: reply?.status, message: reply?.errors }));
  /** The money leaves once for each `token`. */
  withdrawFromWalletCallback = (value: number, method: 'paypal', token: string) =>
    this.api.postAuthenticated<Reply>('/wallet/withdraw', { value, method, token }).then(accepted);

  /** The money moves once for each `token`. */
  sendCash = (userId: number, value: number, token: string) =>
    this.api.postAuthenticated<Reply>(`/wallet/send-cash/${userId}`, { value, token }).then(accepted);
  /** What became of money that was sent under this token. If it hasn't moved by now, it never will. */
  transferOutcome = (token: string) => this.api.postAuthenticated<TransferOutcome>('/wallet/transfer/outcome', { token }).then(accepted);
  /** It counts once for each `token`. */
  addBonusCode = (code: string, token: string) =>
    this.api.postAuthenticated<Reply & { value: number }>('/promo-code/', { code, token }).then(accepted);
}
