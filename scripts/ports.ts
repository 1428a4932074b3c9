import { createServer } from 'node:net';
import type { Ports } from '../backend/server/backend.ts';

export interface AllPorts extends Ports {
  app: number;
}

const NAMES = ['app', 'rest', 'socket', 'signalling', 'messenger', 'upload', 'stream'] as const;

/** Those of the real servers, though the REST server's own, 93, would need root; or a row from `DROVO_PORT_BASE` on. */
export const ports = (base = Number(process.env['DROVO_PORT_BASE'] || 0)): AllPorts =>
  base
    ? named(NAMES.map((_name, index) => base + index))
    : { app: 8100, rest: 8093, socket: 3000, signalling: 9090, messenger: 9098, upload: 7600, stream: 3001 };

/** Starts something on free ports, and anew when somebody else was faster on one of them. */
export async function onFreePorts<T>(start: (ports: AllPorts) => Promise<T>): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await start(await freePorts());
    } catch (error) {
      if ((error as { code?: string }).code !== 'EADDRINUSE' || attempt === 5) throw error;
    }
  }
}

/** Ports that nobody uses at this moment. */
export async function freePorts(): Promise<AllPorts> {
  const servers = NAMES.map(() => createServer().listen(0));
  await Promise.all(servers.map((server) => new Promise((resolve) => server.once('listening', resolve))));
  const free = servers.map((server) => (server.address() as { port: number }).port);
  await Promise.all(servers.map((server) => new Promise((resolve) => server.close(resolve))));
  return named(free);
}

const named = (numbers: number[]): AllPorts =>
  Object.fromEntries(NAMES.map((name, index) => [name, numbers[index]])) as unknown as AllPorts;
