import { onFreePorts } from '../../scripts/ports.ts';
import { type Servers, startServers } from '../../scripts/servers.ts';

/** A backend and the built app on ports of their own. */
export const startTown = (): Promise<Servers> => onFreePorts((ports) => startServers(ports));
