// The frames of the signalling socket, one JSON text each. The two people of a running call or job tell each other how
// their media connect, and every second that they are still there.

/** What one side tells the other. */
export type PeerMessage =
  /** `round` counts the offers of a call; the answer repeats it. */
  | { type: 'offer'; offer: RTCSessionDescriptionInit; round?: number }
  | { type: 'answer'; answer: RTCSessionDescriptionInit; round?: number }
  | { type: 'candidate'; candidate: RTCIceCandidateInit }
  | { type: 'leave' }
  /** `location`, on the way to a job: where the sender is; null while that can't be found out. */
  | { type: 'ping'; content: 'client' | 'drovante'; location?: { latitude: number; longitude: number } | null };

/** What the app sends. `name` is a user's id: one's own in a login, else the one who shall hear it. Ours: the token, which proves the login. */
export type SignallingRequest = { type: 'login'; name: string; token: string } | PeerMessage & { name: string };

/** What the app hears. `name` is the id of the user who sent an offer; in the other messages it says nothing. */
export type SignallingFrame = { type: 'connected' } | { type: 'login'; success?: boolean } | PeerMessage & { name?: string };

export const PEER_MESSAGES: readonly PeerMessage['type'][] = ['offer', 'answer', 'candidate', 'leave', 'ping'];
