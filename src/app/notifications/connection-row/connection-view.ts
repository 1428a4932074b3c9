import type { ConnectionRecord, UserSummary } from '@contract/records';
import type { ConnectionType } from '@contract/words';

/** How a past connection reads to one of its two sides. Texts are dictionary keys. */
export interface ConnectionView {
  /** The other one. */
  peer: UserSummary;
  kind?: ConnectionType;
  /** The reader had asked for it, and would have paid. */
  isOutgoing: boolean;
  /** Why it came to nothing. */
  canceled?: 'Nieodebrane' | 'Anulowane' | 'Odrzucone';
  /** What its price was to the reader. */
  money?: 'PowiadomienieWydales' | 'PowiadomieniePlatnoscVideo';
}

export function connectionView(entry: ConnectionRecord, me: number): ConnectionView {
  const { type, sender, user, connection_canceled_by: by } = entry;
  const peer = sender.id === me ? user : sender;
  if (type !== 'connection-cancel') {
    const isOutgoing = sender.id === me;
    return {
      peer, isOutgoing, kind: type === 'payment-video' ? 'video' : 'location',
      money: isOutgoing ? 'PowiadomienieWydales' : 'PowiadomieniePlatnoscVideo',
    };
  }
  // Of one that was cancelled, the sender is who was asked.
  const isOutgoing = user.id === me;
  const isOwnDoing = by?.id === me;
  const canceled = !by || (!isOwnDoing && !isOutgoing) ? 'Nieodebrane' : isOwnDoing && isOutgoing ? 'Anulowane' : 'Odrzucone';
  return { peer, isOutgoing, kind: entry.connection_type, canceled };
}

/** "00:05:07" reads "5m 7s", "01:00:00" reads "1h 0m 0s". */
export function durationText(time = ''): string {
  const [hours, minutes, seconds] = time.split(':').map(Number);
  return time && `${hours ? `${hours}h ` : ''}${minutes}m ${seconds}s`;
}
