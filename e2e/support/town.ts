import { freePorts } from '../../scripts/ports.ts';
import { type Servers, startServers } from '../../scripts/servers.ts';

/** A backend and the built app on ports of their own. */
export async function startTown(): Promise<Servers> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await startServers(await freePorts());
    } catch (error) {
      // Somebody else was faster on one of the ports.
      if ((error as { code?: string }).code !== 'EADDRINUSE' || attempt === 5) throw error;
    }
  }
}
