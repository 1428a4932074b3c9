import { Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Haptics } from '@capacitor/haptics';
import type { End } from './listeners';

/** The files of assets/sounds. The caller hears "ringback" while the other phone rings. */
export type Sound = 'ringtone' | 'ringback' | 'call-end' | 'message';

/** The app's sounds, and the vibration that goes with them. */
@Service()
export class Sounds {
  /** A browser that forbids sound before the first tap plays it after that tap, if it is still wanted. */
  play(sound: Sound, { loop = false } = {}): End {
    const audio = new Audio(`assets/sounds/${sound}.mp3`);
    audio.loop = loop;
    const start = () => audio.play().catch((error: Error) => {
      if (loop && error.name === 'NotAllowedError') addEventListener('click', start, { once: true });
    });
    void start();
    return () => {
      removeEventListener('click', start);
      audio.pause();
      audio.removeAttribute('src');
    };
  }

  vibrate(duration = 1000): void {
    // Before the first tap a browser refuses, and complains.
    if (!Capacitor.isNativePlatform() && !navigator.userActivation?.hasBeenActive) return;
    Haptics.vibrate({ duration }).catch(() => undefined);
  }

  /** So many ms on, off, on and so forth, unless it is ended before. */
  vibrateInTurn(pattern: readonly number[]): End {
    let begin = 0;
    const timers = pattern.map((duration, index) => {
      const timer = index % 2 ? undefined : setTimeout(() => this.vibrate(duration), begin);
      begin += duration;
      return timer;
    });
    return () => timers.forEach(clearTimeout);
  }

  /** One second on, one second off, until it is ended. */
  vibrateRepeatedly(): End {
    this.vibrate();
    const timer = setInterval(() => this.vibrate(), 2000);
    return () => clearInterval(timer);
  }
}
