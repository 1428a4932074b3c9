import type { Environment } from '../../platform/environment';

/** Where the stream of an uploaded video is: "/media/a/night.mp4" plays as "night" on the stream server. */
export function streamAddress({ apiServerURL, streamPort }: Pick<Environment, 'apiServerURL' | 'streamPort'>, path: string): string {
  const address = new URL(apiServerURL);
  address.port = streamPort.slice(1);
  const name = decodeURIComponent(path.split(/[?#]/)[0]!.split('/').at(-1)!).split('.')[0]!;
  return `${address.origin}/streams/${encodeURIComponent(name)}.m3u8`;
}
