import type { VideoConnection } from '../../core/helpers/app-helper';

/** What a call page finds when it opens: the request was accepted, and the own media are open. */
export type AcceptedConnection = VideoConnection & Required<Pick<VideoConnection, 'mediaOptions' | 'myStream' | 'userObject'>>;

/**
 * Null when the page was opened without a call, for example by its address.
 *
 * The stream belongs to the request until the call page takes it over with `CallRequest.handOver`, which it does when
 * both pages have found each other. From then on the page stops it. Until then the request may still be
 * called off: "call:called-off" tells the page to leave, with the media stopped already.
 */
export function acceptedConnection(connection: VideoConnection | null): AcceptedConnection | null {
  return connection?.myStream && connection.userObject ? connection as AcceptedConnection : null;
}

/** Without opening them anew: meanwhile the other one sees black and hears nothing. */
export function switchMedia(stream: MediaStream | null | undefined, isOn: boolean): void {
  for (const track of stream?.getTracks() ?? []) track.enabled = isOn;
}

/** Camera and microphone go off. */
export function stopMedia(stream: MediaStream | null | undefined): void {
  for (const track of stream?.getTracks() ?? []) track.stop();
}
