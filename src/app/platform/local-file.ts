import { Capacitor } from '@capacitor/core';

/** The address under which the page can show a file of the phone. */
export const localFile = (url: string): string => Capacitor.convertFileSrc(url);

/** An iPhone's shell hands videos over without their type, and its web view plays none without it. */
export async function readLocalFile(url: string): Promise<Blob> {
  const file = await (await fetch(localFile(url))).blob();
  const [, ending] = /\.(mp4|m4v|mov)$/i.exec(url) ?? [];
  return file.type || !ending ? file : new Blob([file], { type: /mov/i.test(ending) ? 'video/quicktime' : 'video/mp4' });
}
