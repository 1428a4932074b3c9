// Serves the built app as a web server in production would.
import { existsSync, readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import fastifyCompress from '@fastify/compress';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import type { AllPorts } from './ports.ts';

/** Names that change with their content: "main-AABJYAKM.js". */
const HASHED = /-[\w-]{8}\.\w+$/;
const FOREVER = 'public, max-age=31536000, immutable';

/** `settings` are asked for each time: what the backend may change, the next page that opens knows. */
export async function startWebServer(folder: string, ports: AllPorts, settings = () => ({})): Promise<{ close(): Promise<void> }> {
  const app = fastify({ forceCloseConnections: true });
  await app.register(fastifyCompress, { encodings: ['gzip', 'identity'] });
  await app.register(fastifyStatic, {
    root: folder,
    cacheControl: false,
    setHeaders: (reply, path) =>
      reply.header('Cache-Control', HASHED.test(basename(path)) ? FOREVER : 'no-cache'),
  });
  // A page that opens asks for more than a hundred of them: each is read and packed once.
  const packed = new Map<string, Buffer>();
  app.get<{ Params: { file: string } }>('/:file(^[\\w-]+-[\\w-]{8}\\.js$)', ({ params: { file }, headers }, reply) => {
    const path = join(folder, file);
    if (!/\bgzip\b/.test(headers['accept-encoding'] ?? '') || !existsSync(path)) return reply.sendFile(file);
    const content = packed.get(file) ?? gzipSync(readFileSync(path));
    packed.set(file, content);
    return reply.type('text/javascript').headers({ 'Cache-Control': FOREVER, 'Content-Encoding': 'gzip', 'Vary': 'accept-encoding' }).send(content);
  });
  app.get('/environment.js', (_request, reply) =>
    reply.type('text/javascript').header('Cache-Control', 'no-cache').send(environmentScript(ports, settings())),
  );
  // Every address without a file extension is a page of the app.
  app.setNotFoundHandler(async (request, reply) => {
    const path = new URL(request.url, 'http://localhost').pathname;
    if (!/^(GET|HEAD)$/.test(request.method) || extname(path)) return reply.code(404).type('text/plain').send(`No such file: ${path}`);
    const page = await readFile(join(folder, 'index.html')).catch(() => null);
    if (!page) return reply.code(503).header('Refresh', '1').type('text/html').send('<title>Drovo</title>Building…');
    return reply.header('Cache-Control', 'no-cache').type('text/html').send(page);
  });
  await app.listen({ port: ports.app, host: 'localhost' });
  return { close: () => app.close() };
}

function environmentScript(ports: AllPorts, settings: object): string {
  const environment = {
    production: false,
    // Not "localhost": the socket client believes that the way there is never lost.
    apiServerURL: `http://127.0.0.1:${ports.rest}`,
    uploadServerURL: `http://127.0.0.1:${ports.upload}`,
    wantsStills: true,
    webServerURL: `http://localhost:${ports.app}`,
    socketServerURL: 'ws://127.0.0.1',
    mapServiceURL: `http://127.0.0.1:${ports.rest}`,
    socketPort: `:${ports.socket}`,
    signallingPort: `:${ports.signalling}`,
    messengerPort: `:${ports.messenger}`,
    streamPort: `:${ports.stream}`,
    filePort: `:${ports.socket}`,
    databasePassPhrase: 'drovo-local',
    ...settings,
  };
  return `window.drovoEnvironment = ${JSON.stringify(environment, null, 2)};\n`;
}
