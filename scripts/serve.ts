// node scripts/serve.ts [FOLDER]: the local backend and a web server for the app that FOLDER holds.
import { resolve } from 'node:path';
import { ports } from './ports.ts';
import { startServers } from './servers.ts';

const folder = process.argv[2] && resolve(process.argv[2]);

try {
  const { url, ports: { rest }, close } = await startServers(ports(), folder);
  const stop = () => void close().finally(() => process.exit(0));
  process.once('SIGINT', stop).once('SIGTERM', stop).once('SIGHUP', stop);
  console.log(`
Drovo is running at ${url}

  Sign in as          password drovo-demo
  ola@drovo.test      a client with $20.00
  bartek@drovo.test   a Drovante, free at $36.00 an hour
  eva@drovo.test      a Drovante who is inactive
  zoe@drovo.test      a client with next to no money

Mails and letters that Drovo sends: http://localhost:${rest}/control/outbox

Ctrl-C ends it. Everything is forgotten then.
`);
} catch (error) {
  const { code, port } = error as { code?: string; port?: number };
  if (code !== 'EADDRINUSE') throw error;
  console.error(
    `Port ${port} is taken. End the program that uses it, or start Drovo on other ports: DROVO_PORT_BASE=9100 npm start`,
  );
  process.exit(1);
}
