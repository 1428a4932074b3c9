import { Service, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { asDataAddress } from './media-files';

/** Where the phone's gallery looks for pictures and films. */
const FOLDER = 'DCIM/Camera';

/** Brings files to the device, and saves them where the person finds them. */
@Service()
export class Downloads {
  /** Share of the file that is on its way, 0 to 1; null when none is. */
  readonly progress = signal<number | null>(null);

  /** Answers the folder; null when the browser puts it where it puts all downloads. Fails when the file can't be had. */
  async save(address: string, name: string, headers?: HeadersInit): Promise<string | null> {
    return this.keep(await this.load(address, name, headers));
  }

  /** The file alone. `progress` may be one that is shown elsewhere. */
  async load(address: string, name: string, headers: HeadersInit = {}, progress = this.progress): Promise<File> {
    progress.set(0);
    try {
      const answer = await fetch(address, { headers });
      if (!answer.ok) throw new Error(`${address} answered ${answer.status}`);
      const size = Number(answer.headers.get('content-length'));
      let loaded = 0;
      const counted = answer.body!.pipeThrough(new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
        transform(part, stream) {
          loaded += part.length;
          if (size) progress.set(Math.min(1, loaded / size));
          stream.enqueue(part);
        },
      }));
      return new File([await new Response(counted).blob()], name, { type: answer.headers.get('content-type') ?? '' });
    } finally {
      progress.set(null);
    }
  }

  /** As `save` does. */
  async keep(file: File): Promise<string | null> {
    if (!Capacitor.isNativePlatform()) {
      const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: file.name });
      link.click();
      setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
      return null;
    }
    const [, data] = (await asDataAddress(file)).split(',');
    const directory = Capacitor.getPlatform() === 'ios' ? Directory.Documents : Directory.ExternalStorage;
    await Filesystem.writeFile({ path: `${FOLDER}/${file.name}`, data, directory, recursive: true });
    return FOLDER;
  }
}
