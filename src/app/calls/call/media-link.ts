import type { PeerMessage } from '@contract/signalling';

export interface MediaLinkOptions {
  iceServers: RTCIceServer[];
  send: (message: PeerMessage) => void;
  /** The other side's picture or voice. */
  receive: (stream: MediaStream) => void;
  changed: (state: RTCIceConnectionState) => void;
}

/** What both sides should use when they can, for each kind of track. */
const PREFERRED = { video: 'video/vp9', audio: 'audio/opus' };
/**
 * Until the browser knows how much a new way can carry, it throws away or delays pictures that seem too large for it. So
 * they are so many times smaller at first.
 */
const SMALL_START = { times: 2, ms: 2_000 };

/** The peer connection of a call. The client offers, the Drovante answers, as often as the way between them changes. */
export class MediaLink {
  private readonly options: MediaLinkOptions;
  private readonly connection: RTCPeerConnection;
  /** Descriptions and candidates are taken in the order in which they came. */
  private steps: Promise<unknown> = Promise.resolve();
  /** Counts the own offers: an answer to an earlier one is too late. */
  private round = 0;
  private growing: ReturnType<typeof setTimeout> | undefined;

  constructor(options: MediaLinkOptions) {
    this.options = options;
    const connection = this.connection = new RTCPeerConnection({
      bundlePolicy: 'max-compat', iceTransportPolicy: 'all', iceServers: options.iceServers,
    });
    connection.onicecandidate = ({ candidate }) => candidate?.candidate && options.send({ type: 'candidate', candidate: candidate.toJSON() });
    connection.ontrack = ({ streams: [stream] }) => stream && options.receive(stream);
    connection.oniceconnectionstatechange = () => options.changed(connection.iceConnectionState);
  }

  get state(): RTCIceConnectionState {
    return this.connection.iceConnectionState;
  }

  add(stream: MediaStream): void {
    for (const track of stream.getTracks()) this.connection.addTrack(track, stream);
  }

  /** Sends the picture so many times smaller. */
  private async shrink(times: number): Promise<void> {
    const sender = this.connection.getSenders().find(({ track }) => track?.kind === 'video');
    const parameters = sender?.getParameters();
    for (const encoding of parameters?.encodings ?? []) encoding.scaleResolutionDownBy = times;
    if (parameters) await sender!.setParameters(parameters);
  }

  /** The client sends no picture and wants to see one. */
  expectVideo({ preferCodecs }: { preferCodecs: boolean }): void {
    this.connection.addTransceiver('video', { direction: 'recvonly' });
    if (!preferCodecs) return;
    for (const transceiver of this.connection.getTransceivers()) {
      const kind = transceiver.receiver.track.kind as keyof typeof PREFERRED;
      const { codecs } = RTCRtpReceiver.getCapabilities(kind) ?? { codecs: [] };
      const isFirst = ({ mimeType }: RTCRtpCodec): boolean => mimeType.toLowerCase() === PREFERRED[kind];
      transceiver.setCodecPreferences([...codecs.filter(isFirst), ...codecs.filter(codec => !isFirst(codec))]);
    }
  }

  /** Finds the way to the other side, or a new one. */
  offer(): void {
    this.next(async () => {
      await this.connection.setLocalDescription(await this.connection.createOffer({ iceRestart: true }));
      this.round++;
      this.sendOffer();
    });
  }

  /** Says the last offer once more, so that an answer on its way fits it, too. Answers false when it needs none any more. */
  repeatOffer(): boolean {
    const isUnanswered = this.connection.signalingState === 'have-local-offer';
    if (isUnanswered) this.sendOffer();
    return isUnanswered;
  }

  private sendOffer(): void {
    this.options.send({ type: 'offer', offer: this.connection.localDescription!.toJSON(), round: this.round });
  }

  hear(message: PeerMessage): void {
    // Nobody can tell who says it: it may be a device that has slept through the end of an earlier call. This one ends by other words.
    if (message.type === 'leave') return;
    this.next(async () => {
      if (message.type === 'offer') {
        clearTimeout(this.growing);
        await this.shrink(SMALL_START.times);
        await this.connection.setRemoteDescription(message.offer);
        await this.connection.setLocalDescription();
        this.options.send({ type: 'answer', answer: this.connection.localDescription!.toJSON(), round: message.round });
        this.growing = setTimeout(() => this.next(() => this.shrink(1)), SMALL_START.ms);
      } else if (message.type === 'answer' && (message.round ?? this.round) === this.round) {
        await this.connection.setRemoteDescription(message.answer);
      } else if (message.type === 'candidate') {
        await this.connection.addIceCandidate(message.candidate);
      }
    });
  }

  /** Another camera or microphone in place of the one before. */
  async replace(stream: MediaStream): Promise<void> {
    await Promise.all(this.connection.getSenders().map(sender =>
      sender.replaceTrack(stream.getTracks().find(({ kind }) => kind === sender.track?.kind) ?? sender.track)));
  }

  close(): void {
    clearTimeout(this.growing);
    this.connection.close();
  }

  /** A step that fails leaves the call without media until the next offer, or until somebody ends it. */
  private next(step: () => Promise<void>): void {
    this.steps = this.steps.then(step).catch(() => undefined);
  }
}
