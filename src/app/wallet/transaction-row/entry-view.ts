/*
 * Turns a raw wallet entry into what a row shows: the other party, a title, a tone, a signed sum
 * and extra amounts. Paid connections are handled first, with the sign taken from who paid; for
 * the rest it follows from the sign of `value` and the kind of entry. Dollars carry no sign of
 * their own here, so whoever shows them has to put `sign` in front.
 */
import type { UserSummary, WalletEntry } from '@contract/records';

export interface EntryView {
  /** Whose picture and name stand beside it. */
  party: UserSummary;
  /** A dictionary key, as are the labels below. */
  title: string;
  tone: 'earned' | 'spent' | 'out' | 'in' | '';
  sum: Sum;
  /** What came on top or was kept. */
  details: (Sum & { label: string })[];
}

interface Sum {
  /**
   * Empty for a payout's sum and for the amount to be paid out.
   */
  sign: '+' | '-' | '';
  /** Dollars without their sign. */
  dollars: number;
}

/** How a line of the wallet's history reads to one of its two sides. */
export function entryView(entry: WalletEntry, me: number): EntryView {
  const { value, sender, user, cash_sender, cash_receiver } = entry;
  const isOwn = sender.id === me;
  const isSent = entry.is_send_cash === 1;
  const isReceived = entry.is_receive_cash === 1;
  // What was kept from the value and from the tip, as one amount; a missing part counts as 0.
  const commission = { label: 'Prowizja', sign: '-', dollars: (entry.provision_value ?? 0) + (entry.tip_provision_value ?? 0) } as const;

  // `value` isn't negated for the payer: 6 reads -6 to the sender and +6 to the other side.
  if (entry.is_from_transaction) {
    const sign = isOwn ? '-' : '+';
    return {
      party: isOwn ? user : sender,
      title: isOwn ? 'wydales' : 'zarobiles',
      tone: isOwn ? 'spent' : 'earned',
      sum: { sign, dollars: value },
      details: [{ label: 'TIP', sign, dollars: entry.tip ?? 0 }, ...isOwn ? [] : [commission]],
    };
  }

  // The first match wins, so a verification stays one even if a later flag is set, too.
  const special = entry.is_from_verification ? 'weryfikacjaKonta'
    : entry.is_from_bonus5_dollar ? 'bonus5dollar'
      : isSent || isReceived ? 'przelewSrodkow' : null;
  // Without `!special`, a verification of -9 or money sent to someone would read as a payout.
  const isPayout = !special && value < 0;
  // A payout without a status counts as completed.
  const isOrdered = entry.payout_status && entry.payout_status !== 'completed';
  return {
    party: (isSent && cash_receiver) || (isReceived && cash_sender) || (isOwn ? user : sender),
    title: special ?? (value > 0 ? 'doladowanieKonta' : isOrdered ? 'zleconoWyplate' : 'wyplataSrodkow'),
    tone: value > 0 ? 'in' : value < 0 ? 'out' : '',
    sum: { sign: value > 0 ? '+' : isPayout ? '' : '-', dollars: Math.abs(value) },
    details: isPayout ? [
      { label: 'ProwizjaOperatoraPlatnosci', sign: '-', dollars: entry.paypal_provision ?? 0 },
      { label: 'KwotaDoWyplaty', sign: '', dollars: entry.original_value ?? -value },
    ] : isReceived && !entry.is_from_verification ? [commission] : [],
  };
}
