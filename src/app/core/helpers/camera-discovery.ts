import type { KeyValueStore } from '../storage/key-value-store';

/** Finds out which camera looks where, and stores both. On other phones than an iPhone only the camera itself can tell. */
export async function findCameras(storage: KeyValueStore, labelled: boolean): Promise<void> {
  if (await storage.get('camera_front') !== null && await storage.get('camera_back') !== null) return;
  const devices = await navigator.mediaDevices?.enumerateDevices() ?? [];
  for (const { kind, deviceId, label } of devices) {
    if (kind !== 'videoinput') continue;
    const key = labelled ? BY_LABEL[label] : await side(deviceId);
    if (key) await storage.set(key, deviceId);
  }
}

type Side = 'camera_front' | 'camera_back';
const BY_LABEL: Partial<Record<string, Side>> = { 'Front Camera': 'camera_front', 'Back Camera': 'camera_back' };

/** Null when the camera can't be asked: it is in use, or not permitted. */
async function side(deviceId: string): Promise<Side | null> {
  try {
    const video = { deviceId: { exact: deviceId }, facingMode: { exact: 'user' } };
    const stream = await navigator.mediaDevices.getUserMedia({ audio: false, video });
    for (const track of stream.getTracks()) track.stop();
    return 'camera_front';
  } catch (error) {
    return (error as Partial<OverconstrainedError>).constraint === 'facingMode' ? 'camera_back' : null;
  }
}
