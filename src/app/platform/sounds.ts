import { Service } from '@angular/core';
import { Haptics } from '@capacitor/haptics';
import type { End } from './listeners';

const FILES = { ringtone: 'assets/sounds/ringtone.mp3', message: 'assets/sounds/message.mp3' };
export type Sound = keyof typeof FILES;

/** The ringtone and the message sound, and the vibration that goes with them. */
@Service()
export class Sounds {
  /** A browser that forbids sound before the first tap plays it at that tap, if it is still wanted. */
  play(sound: Sound, { loop = false } = {}): End {
    const audio = new Audio(FILES[sound]);
    audio.loop = loop;
    const start = () => audio.play().catch((error: Error) => {
      if (loop && error.name === 'NotAllowedError') addEventListener('pointerdown', start, { once: true });
    });
    void start();
    return () => {
      removeEventListener('pointerdown', start);
      audio.pause();
      audio.removeAttribute('src');
    };
  }

  vibrate(duration = 1000): void {
    Haptics.vibrate({ duration }).catch(() => undefined);
  }

  /** One second on, one second off, until it is ended. */
  vibrateRepeatedly(): End {
    this.vibrate();
    const timer = setInterval(() => this.vibrate(), 2000);
    return () => clearInterval(timer);
  }
}
