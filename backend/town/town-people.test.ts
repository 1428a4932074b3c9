/*
 * Collects every media path that the town data leads to and expects each to exist on disk, so a
 * mistyped name shows up as a list of missing files.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { townPeople } from './town-people.ts';

const media = join(import.meta.dirname, '../media');

test('Every picture and clip that the town shows is there, with all parts of its stream', () => {
  const pictures = townPeople.flatMap(p => [p.avatar, p.cover, ...p.photos, ...p.stories.map(s => (s.type === 'photo' ? s.photo : null))]);
  const clips = townPeople.flatMap(p => [p.promoVideo, ...p.coverVideos, ...p.stories.map(s => (s.type === 'video' ? s.clip : null))]);
  const files = [
    ...pictures.flatMap(p => (p ? [p.file, p.thumbnail] : [])),
    ...townPeople.flatMap(p => (p.promoVideo ? [p.promoVideo.coverVertical, p.promoVideo.coverHorizontal] : [])),
    ...clips.flatMap(c => (c ? [`clips/${c.name}.mp4`, `clips/${c.name}.webm`, `clips/${c.name}.jpg`, `streams/${c.name}.m3u8`] : [])),
  ];
  // In a playlist, lines without # name the segments, and URI="..." inside a tag names further
  // files; both are relative to streams. A missing playlist is not read here, but it is still
  // reported below.
  const parts = files.filter(f => f.endsWith('.m3u8') && existsSync(join(media, f)))
    .flatMap(f => [...readFileSync(join(media, f), 'utf8').matchAll(/^[^#\s].*|(?<=URI=")[^"]+/gm)].map(([part]) => `streams/${part}`));
  expect([...new Set([...files, ...parts])].filter(f => !existsSync(join(media, f)))).toEqual([]);
});
