import type { End } from '../../platform/listeners';

const playsStreams = !!document.createElement('video').canPlayType('application/vnd.apple.mpegurl');

/** A playlist, and a browser that knows none. */
export const needsPlayer = (address: string | null): boolean => !playsStreams && !!address && /\.m3u8$/.test(address);

/** Plays a playlist in such a browser until it is ended. `ready`: the video can be started. */
export function playStream(video: HTMLVideoElement, address: string, ready: () => void): End {
  const fail = () => video.dispatchEvent(new Event('error'));
  let end: End = () => undefined;
  let isOver = false;
  import('hls.js').then(({ default: Hls }) => {
    if (isOver) return;
    const stream = new Hls();
    end = () => stream.destroy();
    stream.on(Hls.Events.MANIFEST_PARSED, ready);
    stream.on(Hls.Events.ERROR, (_name, { fatal }) => fatal && fail());
    stream.loadSource(address);
    stream.attachMedia(video);
  }).catch(fail);
  return () => {
    isOver = true;
    end();
  };
}
