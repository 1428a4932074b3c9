import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Device as NativeDevice, type DeviceInfo } from '@capacitor/device';

/** Who this device is. In a browser the plugin keeps a random id in the local storage. */
@Service()
export class Device {
  private read?: Promise<{ uuid: string | null; platform: string | null }>;

  identity(): Promise<{ uuid: string | null; platform: string | null }> {
    return this.read ??= Promise.all([NativeDevice.getId(), NativeDevice.getInfo()])
      .then(([id, info]) => ({ uuid: id.identifier, platform: info.platform }))
      .catch(() => ({ uuid: null, platform: null }));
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
