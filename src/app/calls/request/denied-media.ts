import type { Permissions } from '../../platform/permissions';

/** What of camera and microphone the person has forbidden; null when nothing, or when the device doesn't say. */
export async function deniedMedia(permissions: Permissions): Promise<'camera' | 'microphone' | 'cameraMicrophone' | null> {
  try {
    const [camera, microphone] = [await permissions.state('camera'), await permissions.state('microphone')];
    if (camera === 'denied') return microphone === 'denied' ? 'cameraMicrophone' : 'camera';
    return microphone === 'denied' ? 'microphone' : null;
  } catch {
    return null;
  }
}
