// A small synthesiser: plucked and struck notes with a little room around them, written as WAV for ffmpeg.
import { writeFileSync } from 'node:fs';

const RATE = 44100;
export const hz = (midi) => 440 * 2 ** ((midi - 69) / 12);

const voices = {
  // overtones as [multiple, level, decay in 1/s]
  marimba: [[1, 1, 4.2], [4, 0.24, 13], [9.8, 0.06, 30]],
  bell: [[1, 1, 2.6], [2.01, 0.4, 4], [3.03, 0.18, 6.5], [5.4, 0.06, 12]],
  pad: [[1, 0.8, 0], [2, 0.22, 0], [3, 0.07, 0], [1.004, 0.7, 0]],
};

/** `notes`: [start in seconds, MIDI note, level, voice, length of a pad]. What rings beyond the end wraps to the start, so that a loop has no seam. */
export function play(file, seconds, notes, { loop = true, gain = 0.5 } = {}) {
  const n = Math.round(seconds * RATE), out = new Float32Array(n);
  for (const [at, note, level, voice = 'marimba', hold = 1] of notes) {
    const f = hz(note), from = Math.round(at * RATE), len = Math.round((voice === 'pad' ? hold : 2.2) * RATE);
    for (let i = 0; i < len; i++) {
      if (!loop && from + i >= n) break;
      const t = i / RATE, attack = voice === 'pad' ? Math.sin((Math.PI * i) / len) : Math.min(1, t / 0.004) * Math.min(1, (len - i) / 2000);
      let v = 0;
      for (const [k, a, d] of voices[voice]) v += a * Math.exp(-d * t) * Math.sin(2 * Math.PI * f * k * t);
      out[(from + i) % n] += v * level * attack * 0.3;
    }
  }
  for (const [delay, level] of [[0.113, 0.22], [0.197, 0.14], [0.311, 0.08]]) {
    const d = Math.round(delay * RATE), dry = out.slice();
    for (let i = 0; i < n; i++) if (loop || i >= d) out[i] += dry[(i - d + n) % n] * level;
  }
  const top = out.reduce((m, v) => Math.max(m, Math.abs(v)), 0.001), wav = Buffer.alloc(44 + n * 2);
  wav.write('RIFF', 0); wav.writeUInt32LE(36 + n * 2, 4); wav.write('WAVEfmt ', 8); wav.writeUInt32LE(16, 16); wav.writeUInt16LE(1, 20); wav.writeUInt16LE(1, 22);
  wav.writeUInt32LE(RATE, 24); wav.writeUInt32LE(RATE * 2, 28); wav.writeUInt16LE(2, 32); wav.writeUInt16LE(16, 34); wav.write('data', 36); wav.writeUInt32LE(n * 2, 40);
  for (let i = 0; i < n; i++) wav.writeInt16LE(Math.round((out[i] / top) * gain * 32000), 44 + i * 2);
  writeFileSync(file, wav);
}

/** Quiet background music for a clip; `key` changes the tune. */
export function tune(file, seconds, key) {
  const root = 55 + (key % 7), scale = [0, 2, 4, 7, 9, 12, 14, 16], beat = seconds / 16, notes = [];
  const chords = [[0, 7, 16], [9, 12, 16], [5, 12, 21], [7, 14, 23]];
  chords.forEach((c, i) => c.forEach((k) => notes.push([(i * seconds) / 4, root + k - 12, 0.3, 'pad', seconds / 3.2])));
  for (let i = 0, step = key % 5; i < 16; i++) { step = (step + [2, 1, -1, 3, -2][(i * 7 + key) % 5] + 8) % 8; if ((i + key) % 4 !== 3) notes.push([i * beat, root + 12 + scale[step], i % 4 ? 0.5 : 0.75]); }
  play(file, seconds, notes, { gain: 0.22 });
}
