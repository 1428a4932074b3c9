// The events of the socket channel: a name fixes its payload, on both sides.
// Who sent an event is decided by the backend from the signed-in socket, never by the record.
import type { ChatMessage, OfferKind, PushPayload } from './records.ts';
import type { ConnectionType, ShownPresence } from './words.ts';

/** An event that is addressed to a room: the own room of the other side, or the pair room. */
interface Routed { room: string }
/** `caller` and `receiver` keep the meaning that the event gives them; see each sender. */
interface Parties { caller: number; receiver: number }

export interface CallTimer {
  /** Paid time so far. */
  seconds: number;
  minutes: number;
  hours: number;
  interval: null;
  /** "mm:ss", from an hour on "hh:mm:ss" */
  human: string;
  /** Dollars so far, and after the next second, with two decimals. */
  price: string;
  nextPrice: string;
}

/** What the app sends. */
export interface AppEvents {
  'subscribe': { room: string; user: number; changeStatus?: boolean };
  'disconnected': { user: 0 };
  'user-status-change': UserStatusChange;
  'publish-taken-status-to-my-devices': TakenOnMyDevices;
  /** The own position, freshly measured. */
  'user-location-changed': { latitude: number; longitude: number };

  /** `hourly_price` is that of an accepted offer. Ours: `shown_price`, what the caller has read otherwise. */
  'connection-start': Routed & Parties & { hourly_price?: number; shown_price?: number; from_make_deal?: boolean; platform: string };
  'connection-accept': Routed & Parties & { platform: string };
  'connection-accepted': { caller: number; deviceId: string };
  'connection-prepare': Routed & Parties & { _room: string };
  'connection-cancel': Routed & Parties;
  'connection-canceled': Routed & Parties;
  'connection-canceled-my-devices': { caller: number; deviceId: string };
  'connection-drovante-online': Routed;
  'connection-client-online': Routed;
  'connection-ready': Routed & Parties;
  'connection-timer': Routed & Parties & { timer: CallTimer };
  'camera-switch': Routed & { activeCamera: number };
  'camera-switch-ended': Routed & { activeCamera: number };
  'missing-internet-ended': Routed;
  /** Money was sent during a call or a job: the room is the pair's, or the sender's own. */
  'wallet-update': Routed & { receiver: number; value: number };
  'connection-test': { test: 1 };
  'connection-end': Routed & Parties & { drovantion_type: ConnectionType };

  // A job in person. `caller` is who sends it.
  /** `uuid` comes from its preparation, or with the price from the accepted offer. Ours: `connection`, which names what was prepared. */
  'location-connection-start': Routed & Parties & { uuid?: string; connection?: string; from_make_deal?: boolean; hourly_price?: number };
  'location-connection-accept': Routed & Parties;
  /** The Drovante is at the place. */
  'location-show-waiting': Routed & Parties;
  /** The clock runs. */
  'location-connection-accept-twice': Routed & Parties;
  'location-connection-timer': Routed & Parties & { timer: CallTimer };
  'location-connection-cancel': Routed & Parties;
  'location-connection-closed': Routed & Parties & { drovantion_type: ConnectionType };
  /** The sender sees both on the map. The room is their own. */
  'route-generated': Routed & { receiver: number };

  // Conversations
  /** What goes to the other one's devices of each message that is sent. */
  'chat-message-push': Routed & Omit<ChatMessage, 'local_token'>;
  /** A yes to a price offer, for the pair's room. */
  'chat message': Routed & Pick<ChatMessage, 'type' | 'sender' | 'receiver' | 'message' | 'value' | 'time_token'> & { uuid: string };
  /** The Drovante's device that has accepted a price offer has the client's start the connection. */
  'request-connection-drovante-client-from-make-deal': AcceptedOffer;

  /** After either kind of connection. */
  'location-set-tip': Routed & Parties & { tip: number; stars: number };
}

/** A change of one user carries its id twice; a change of two parties one in each field. */
export interface UserStatusChange { user1: number; user2: number; status: ShownPresence }

export interface TakenOnMyDevices { uuid: string; action: 'show' | 'hide'; caller: number }

/** The accepted price offer that starts a connection on the client's device. */
export interface AcceptedOffer {
  drovantion_price: number;
  drovantion_type: OfferKind;
  person_caller: number;
  person_drovante: number;
  uuid: string;
  source: string;
  drovo_status?: ShownPresence;
}

/** What the app hears: relayed events as they were sent, and the backend's own. */
export interface BackendEvents extends Omit<AppEvents, 'subscribe' | 'disconnected' | 'chat message' | 'connection-ready' | 'connection-test' | 'user-location-changed'> {
  /** Ours: `hourly_price`, which the call costs now in place of what the caller has read. */
  'connection-cancel': AppEvents['connection-cancel'] & { hourly_price?: number };
  'connection-cancel-by-server': Record<string, never>;
  /** Where the other one of a job is. The two also tell each other, on the signalling socket. */
  'location-change': { location?: { latitude: number; longitude: number } | null };
  /** Either side has removed the picture at this address from their conversation. */
  'chat-file-remove': { content: string };
  'abuse-content-show': { infoType: 'yellow-card' | 'red-card' };
  'show-technical-break': Record<string, never>;
  'hide-technical-break': Record<string, never>;
  'user_blocked': Record<string, never>;
  'new_notification': Record<string, never>;
  'new_fast_message': Record<string, never>;
  'promo_video_uploaded': Record<string, never>;
  'promo_video_upload_failed': Record<string, never>;
  'cover_video_uploaded': { order_position: number };
  'cover_video_upload_failed': { order_position: number };
  /** `active_gps` is ours: a live position, and not the place of the profile. Unless it is said, that stays as it was. */
  'user-location-changed': { id: number; latitude: number; longitude: number; active_gps?: boolean };
  /** Ours: a push for a browser, which has no push service of its own. */
  'push': PushPayload;
}

export type AppEvent = keyof AppEvents;
export type BackendEvent = keyof BackendEvents;
