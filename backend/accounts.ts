import { type Backend } from './backend.ts';

export function accounts(backend: Backend): void {
  backend.route('GET /user/profile/ping', ({ me }) => {
    me.lastSeen = Date.now();
  });
}
