import type { PromoStory } from '@contract/records';

/** A story as it is played: one that this device has recorded plays from its own file until the server has finished it. */
export interface PlayableStory extends PromoStory {
  /** Names it from the recording on. */
  key?: number;
  createdByNative?: boolean;
  /** "1": shown as in a mirror. */
  flip?: '0' | '1';
}

export const keyOf = ({ key, id }: PlayableStory): number => key ?? id;

/** A photo, or what a video shows until it plays: the server keeps that beside it. */
export const pictureOf = ({ content_type, path, path_little, createdByNative }: PlayableStory): string =>
  content_type === 'photo' ? path : createdByNative ? path_little : path.replace('.mp4', '.jpg');

/** The same video in other formats lies there, too. A browser takes the first that it can play. */
export const videosOf = ({ path, createdByNative }: PlayableStory): string[] =>
  createdByNative ? [path] : ['.webm', '_s.mp4'].map(ending => path.replace('.mp4', ending));
