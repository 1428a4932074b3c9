import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { OwnPromoStory } from '@contract/replies';
import { UserProvider } from '../../core/users/user-provider';
import type { RecordedStory } from '../../platform/native-events';
import { Toasts } from '../../ui/toasts';
import { ApiPromoStories } from './api-promo-stories';
import { OwnStories } from './own-stories.service';

let server: Partial<OwnPromoStory>[];
let dropped: number;
let own: OwnStories;
const toasts: unknown[] = [];
const deletePromoStory = vi.fn(async (id: number) => void (server = server.filter(story => story.id !== id)));

const stored = (id: number) => ({ id, content_type: 'photo' as const, path: `${id}.jpg`, path_little: '', file_name: `${id}.jpg`, is_processing: false });
const clip = (name: string) => ({ url: `file:///${name}.mp4`, video_cover: `${name}.jpg`, orientation: 0, width: 720, height: 1280, flip: '1' }) as RecordedStory;
const shown = () => own.stories().map(({ path, is_processing }) => path + (is_processing ? '…' : '')).join(' ');

beforeEach(async () => {
  // Nobody has asked for the second to be prepared.
  server = [stored(1), { ...stored(2), is_processing: true }];
  dropped = 0;
  toasts.length = 0;
  TestBed.configureTestingModule({
    providers: [
      { provide: Toasts, useValue: { show: (text: unknown) => toasts.push(text), failure: () => toasts.push('failure') } },
      { provide: UserProvider, useValue: { currentUser: signal({ id: 7, is_drovante: true }) } },
      {
        provide: ApiPromoStories,
        useValue: {
          getMyPromoStories: async () => ({ stories: structuredClone(server) }),
          doProcessingOfPromoStories: async () => ({ deleted: dropped }),
          deletePromoStory,
        },
      },
    ],
  });
  own = TestBed.inject(OwnStories);
  TestBed.tick();
  await own.ready();
});

test('a clip plays from the phone until the server has finished it, and is the same story all along', async () => {
  const key = own.add([clip('a'), clip('b')]);
  expect(shown()).toBe('1.jpg 2.jpg file:///a.mp4… file:///b.mp4…');

  server.push({ ...stored(8), file_name: '', is_processing: true });
  await own.receive([clip('a')]);
  expect(shown()).toBe('1.jpg 2.jpg file:///a.mp4… file:///b.mp4…');
  server[2] = stored(8);
  server.push(stored(9));
  // The server may have it before the phone says so.
  await own.load();
  await own.receive([clip('b')]);
  expect(shown()).toBe('1.jpg 2.jpg 8.jpg 9.jpg');
  expect(own.stories().map(story => [story.id, story.key])).toEqual([[1, undefined], [2, undefined], [8, key], [9, key - 1]]);

  own.add([clip('c')]);
  dropped = 1;
  await own.receive([clip('c')]);
  expect([shown(), toasts]).toEqual(['1.jpg 2.jpg 8.jpg 9.jpg', ['niePrzeslanoPliku']]);

  // A phone needn't say what it has sent.
  own.add([clip('d')]);
  dropped = 0;
  server.push(stored(10));
  await own.receive();
  expect(shown()).toBe('1.jpg 2.jpg 8.jpg 9.jpg 10.jpg');
  own.add([clip('e')]);
  own.add([clip('f')]);
  server.push(stored(11));
  await own.receive();
  expect(shown()).toBe('1.jpg 2.jpg 8.jpg 9.jpg 10.jpg 11.jpg file:///f.mp4…');
});

test('a deleted story is gone at once; it comes back if the server keeps it, not if only the answer got lost', async () => {
  const older = own.load();
  const deleting = own.delete(1);
  expect(shown()).toBe('2.jpg');
  await Promise.all([older, deleting]);
  expect(shown()).toBe('2.jpg');

  deletePromoStory.mockRejectedValueOnce(new Error('refused'));
  await own.delete(2);
  expect([shown(), toasts]).toEqual(['2.jpg', ['failure']]);
  deletePromoStory.mockImplementationOnce(async () => {
    server = [];
    throw new Error('lost');
  });
  await own.delete(2);
  expect([shown(), toasts]).toEqual(['', ['failure']]);
});
