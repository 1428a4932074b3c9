import { Directory, Filesystem } from '@capacitor/filesystem';
import { writeFile } from './phone-files';

test('a long recording lies on the phone as it was, also when it is saved twice over an older one of its name', async () => {
  const place = { path: 'call.webm', directory: Directory.Cache };
  const recording = Uint8Array.from({ length: 7_000_001 }, (_, index) => index % 251);
  await writeFile(new Blob([new Uint8Array(9_000_000)]), place);
  await Promise.all([0, 1].map(() => writeFile(new Blob([recording]), place)));
  const { data } = await Filesystem.readFile(place);
  const saved = atob(data as string);
  expect(saved.length).toBe(recording.length);
  expect(recording.every((byte, index) => byte === saved.charCodeAt(index))).toBe(true);
});
