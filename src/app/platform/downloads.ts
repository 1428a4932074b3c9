import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { asDataAddress } from './media-files';

/** Where the phone's gallery looks for pictures and films. */
const FOLDER = 'DCIM/Camera';

/** Saves files where the person finds them. */
@Service()
export class Downloads {
  /** Answers the folder; null when the browser puts it where it puts all downloads. Fails when the file can't be had. */
  async save(address: string, name: string, headers: HeadersInit = {}): Promise<string | null> {
    const answer = await fetch(address, { headers });
    if (!answer.ok) throw new Error(`${address} answered ${answer.status}`);
    const file = await answer.blob();
    if (!Capacitor.isNativePlatform()) {
      const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name });
      link.click();
      setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
      return null;
    }
    const [, data] = (await asDataAddress(file)).split(',');
    const directory = Capacitor.getPlatform() === 'ios' ? Directory.Documents : Directory.ExternalStorage;
    await Filesystem.writeFile({ path: `${FOLDER}/${name}`, data, directory, recursive: true });
    return FOLDER;
  }
}
