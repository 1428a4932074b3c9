import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Device as NativeDevice, type DeviceInfo } from '@capacitor/device';

export interface Identity {
  /** The phone, or the browser with all its tabs: it signs in, and pushes go there. */
  device: string | null;
  /** This open app: what it says and hears live, and the connections that it is in. Each further tab of a browser counts as a device of its own. */
  uuid: string | null;
  platform: string | null;
}

/** ".2", ".3" for the second and third open tab. A tab has its number until its page goes. */
async function tab(number = 1): Promise<string> {
  const isFree = await new Promise<boolean>(resolve => {
    navigator.locks.request(`drovo/tab ${number}`, { ifAvailable: true }, lock => {
      resolve(!!lock);
      return lock && new Promise(() => undefined);
    }).catch(() => resolve(true));
  });
  return !isFree ? tab(number + 1) : number > 1 ? `.${number}` : '';
}

/** Who this device is. In a browser the plugin keeps a random id in the local storage. */
@Service()
export class Device {
  private read?: Promise<Identity>;

  identity(): Promise<Identity> {
    return this.read ??= Promise.all([NativeDevice.getId(), NativeDevice.getInfo()])
      .then(async ([{ identifier }, { platform }]) =>
        ({ device: identifier, uuid: identifier + (platform === 'web' && navigator.locks ? await tab() : ''), platform }))
      .catch(() => ({ device: null, uuid: null, platform: null }));
  }

  info(): Promise<DeviceInfo | null> {
    return NativeDevice.getInfo().catch(() => null);
  }

  /** The language that the person prefers, such as "pl-PL". An iPhone's web view knows only those that its app declares. */
  async language(): Promise<string> {
    if (!Capacitor.isNativePlatform()) return navigator.language;
    return NativeDevice.getLanguageTag().then(({ value }) => value, () => navigator.language.split('-')[0]!);
  }
}
