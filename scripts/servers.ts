import { startBackend } from '../backend/main.ts';
import { dist } from './build.ts';
import type { AllPorts } from './ports.ts';
import { startWebServer } from './web-server.ts';

export type Servers = Awaited<ReturnType<typeof startServers>>;

/** The local backend, and a web server for the app that the folder holds. */
export async function startServers(ports: AllPorts, folder = dist) {
  const url = `http://localhost:${ports.app}`;
  const running = await startBackend({ ports, control: true, appURL: url });
  const web = await startWebServer(folder, ports, () => ({ freeSeconds: running.backend.options.freeSeconds }));
  return {
    url,
    ports,
    backend: running.backend,
    /** Faults and events on demand. */
    control: running.control,
    /** Open connections are given a second to end. */
    close: async (): Promise<void> => {
      const closed = Promise.all([running.close(), web.close()]);
      await Promise.race([closed, new Promise((resolve) => setTimeout(resolve, 1000).unref())]);
    },
  };
}
