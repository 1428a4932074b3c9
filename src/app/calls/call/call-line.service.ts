import { inject, Service, signal } from '@angular/core';
import type { PeerMessage } from '@contract/signalling';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { ENVIRONMENT } from '../../platform/environment';
import { SignallingClient } from '../shared/signalling-client';
import { MediaLink } from './media-link';

/** What the call page wants to know of the line. */
export interface LineEvents {
  /** Signed in on the signalling channel; `again`: after the connection was lost. */
  ready: (again: boolean) => void;
  ping: () => void;
  changed: (state: RTCIceConnectionState) => void;
}

/** On a slow network the pages open meanwhile. */
const LONG_MS = 500;

/**
 * The way between the two people of a call. It is laid with the yes, while their pages still open, so that the picture is
 * there when they are. A request that comes to nothing closes it, else the call does.
 */
@Service()
export class CallLine {
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private signalling: SignallingClient | null = null;
  private link: MediaLink | null = null;
  private waitsToOffer = false;
  private opening: symbol | null = null;
  private found: () => void = () => undefined;

  events: LineEvents | null = null;
  /** The Drovante has said that they are there, perhaps before the client's page was open. */
  isAnnounced = false;
  /** The other side's picture or voice. */
  readonly remoteStream = signal<MediaStream | null>(null);

  get isReady(): boolean {
    return !!this.signalling?.isReady;
  }

  get state(): RTCIceConnectionState {
    return this.link?.state ?? 'closed';
  }

  async open(own: number, peer: number): Promise<void> {
    this.close();
    const opening = this.opening = Symbol('opening');
    const token = await this.storage.get('token');
    if (!token || opening !== this.opening) return;
    const { stunURL, turnURL, turnUser, turnCredential, socketServerURL, signallingPort } = this.environment;
    this.link = new MediaLink({
      iceServers: [
        ...(stunURL ? [{ urls: stunURL }] : []),
        ...(turnURL ? [{ urls: turnURL, username: turnUser, credential: turnCredential }] : []),
      ],
      send: message => this.send(message),
      receive: stream => this.remoteStream.set(stream),
      changed: state => {
        if (state !== 'new') this.found();
        this.events?.changed(state);
      },
    });
    this.signalling = new SignallingClient({
      address: `${socketServerURL}${signallingPort}`, name: `${own}`, token, peer: `${peer}`,
      ready: again => {
        if (this.waitsToOffer) this.offer();
        this.events?.ready(again);
      },
      hear: message => message.type === 'ping' ? this.events?.ping() : this.link?.hear(message),
    });
    this.signalling.open();
  }

  /** The Drovante's side: offers are answered with these media. */
  answerWith(stream: MediaStream): void {
    this.link?.add(stream);
  }

  /** The client's side: sends the voice and asks for the picture. */
  call(microphone: MediaStream, preferCodecs: boolean): void {
    this.link?.add(microphone);
    this.link?.expectVideo({ preferCodecs });
    this.offer();
  }

  /** Over once the two sides know each other's addresses. Whatever draws a page before that keeps them waiting. */
  async introduced(): Promise<void> {
    if (this.state !== 'new') return;
    await new Promise<void>(resolve => {
      this.found = resolve;
      setTimeout(resolve, LONG_MS);
    });
  }

  /** Finds the way to the other side, or a new one. */
  offer(): void {
    this.waitsToOffer = !this.isReady;
    if (this.isReady) this.link?.offer();
  }

  /** For an offer that came too early. Answers false when it was heard. */
  repeatOffer(): boolean {
    return !!this.link?.repeatOffer();
  }

  send(message: PeerMessage): void {
    this.signalling?.send(message);
  }

  async replace(stream: MediaStream): Promise<void> {
    await this.link?.replace(stream);
  }

  /** The network is back: the old socket is of no use. */
  reconnect(): void {
    this.signalling?.open();
  }

  /** Takes leave of the other one. Only for who is in the call with them: phones that draw calls themselves leave whatever call they are in. */
  hangUp(): void {
    this.send({ type: 'leave' });
    this.close();
  }

  close(): void {
    this.signalling?.close();
    this.link?.close();
    this.signalling = this.link = this.events = this.opening = null;
    this.waitsToOffer = this.isAnnounced = false;
    this.remoteStream.set(null);
  }
}
