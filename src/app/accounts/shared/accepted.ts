import type { SignInReply } from '@contract/replies';

export type Accepted = SignInReply & { token: string; id: number };

/** Only a token lets somebody in, whatever else a reply says. */
export const isAccepted = <T extends SignInReply>(reply: T): reply is T & Accepted => !!reply.token && !!reply.id;
