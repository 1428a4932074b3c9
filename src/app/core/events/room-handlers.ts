import type { End } from '../../platform/listeners';

/**
 * What a room does for the whole app while somebody is signed in: its bus topics, socket events and
 * native events. The shell starts every room's handlers at the signed-in start-up and ends them when
 * the session ends, so nothing of one user hears the next one's events.
 */
export interface RoomHandlers {
  start(): End;
}
