import type { VideoConnection } from '../../core/helpers/app-helper';
import type { KeyValueStore } from '../../core/storage/key-value-store';

/** Opens the Drovante's camera, the front one first, and the microphone. A camera that can do less gives what it can. */
export async function openCallMedia(
  storage: KeyValueStore, platform: 'ios' | 'android',
): Promise<VideoConnection & { myStream: MediaStream }> {
  const [front, back, otherPlatform] = await Promise.all([storage.get('camera_front'), storage.get('camera_back'), storage.get('other_platform')]);
  const mediaOptions: MediaStreamConstraints = {
    audio: true,
    video: {
      ...(front ? { deviceId: { ideal: front } } : { facingMode: { ideal: 'user' } }),
      width: { ideal: 1280, max: 1920 },
      height: { ideal: 720, max: 1080 },
      // Where an iPhone takes part, the camera says how many pictures a second there are.
      ...(platform !== 'ios' && otherPlatform !== 'ios' && { frameRate: { ideal: 30, max: 30 } }),
    },
  };
  const myStream = await navigator.mediaDevices.getUserMedia(mediaOptions);
  return { mediaOptions, myStream, cameras: [front, back].map(deviceId => ({ camera: { deviceId }, active: true })) };
}
