import type { PushExtras } from '@contract/records';

/** The backend and the phone's native layer name messages differently. */
export const isAboutChat = ({ module, type = '' }: PushExtras = {}): boolean =>
  module === 'chat' || ['chat-message', 'chat_messages'].includes(type);
