import { TestBed } from '@angular/core/testing';
import { Sounds } from './sounds';

/** As in Safari, a player speaks up by itself only if a tap has made it. */
class Player {
  static isTap = false;
  static readonly all: Player[] = [];
  readonly mayPlay = Player.isTap;
  isPlaying = false;

  constructor(public src = '') {
    Player.all.push(this);
  }

  async play(): Promise<void> {
    if (!this.mayPlay && !Player.isTap) throw new DOMException('No tap', 'NotAllowedError');
    this.isPlaying = true;
  }

  pause(): void {
    this.isPlaying = false;
  }

  removeAttribute(): void {
    this.src = '';
  }
}

function tap(): void {
  Player.isTap = true;
  document.body.click();
  Player.isTap = false;
}

const heard = (): string[] => Player.all.filter(({ isPlaying, src }) => isPlaying && src.includes('ringtone')).map(({ src }) => src);

afterEach(() => vi.unstubAllGlobals());

test('a call rings after the first tap, one that was given up before does not, and the end of a call leaves the next one ringing', async () => {
  vi.stubGlobal('Audio', Player);
  const sounds = TestBed.inject(Sounds);
  const ring = async () => {
    const end = sounds.play('ringtone', { loop: true });
    await Promise.resolve();
    return end;
  };
  sounds.play('ringtone', { loop: true })();
  await Promise.resolve();
  tap();
  expect(heard()).toEqual([]);
  const endFirst = await ring();
  expect(heard()).toHaveLength(1);
  endFirst();
  expect(heard()).toEqual([]);
  await ring();
  endFirst();
  expect(heard()).toHaveLength(1);
});
