// Serves the built app as a web server in production would.
import { readFile } from 'node:fs/promises';
import { basename, extname, join } from 'node:path';
import fastifyCompress from '@fastify/compress';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import type { AllPorts } from './ports.ts';

/** Names that change with their content: "main-AABJYAKM.js". */
const HASHED = /-[\w-]{8}\.\w+$/;

/** `settings` are asked for each time: what the backend may change, the next page that opens knows. */
export async function startWebServer(folder: string, ports: AllPorts, settings = () => ({})): Promise<{ close(): Promise<void> }> {
  const app = fastify({ forceCloseConnections: true });
  await app.register(fastifyCompress, { encodings: ['gzip', 'identity'] });
  await app.register(fastifyStatic, {
    root: folder,
    cacheControl: false,
    setHeaders: (reply, path) =>
      reply.header('Cache-Control', HASHED.test(basename(path)) ? 'public, max-age=31536000, immutable' : 'no-cache'),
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
    apiServerURL: `http://localhost:${ports.rest}`,
    uploadServerURL: `http://localhost:${ports.upload}`,
    storyUploadURL: `http://localhost:${ports.upload}/api/upload/promo-story/`,
    webServerURL: `http://localhost:${ports.app}`,
    socketServerURL: 'ws://localhost',
    mapServiceURL: `http://localhost:${ports.rest}`,
    socketPort: `:${ports.socket}`,
    signallingPort: `:${ports.signalling}`,
    messengerPort: `:${ports.messenger}`,
    streamPort: `:${ports.stream}`,
    filePort: `:${ports.socket}`,
    nativeCallScreens: false,
    databasePassPhrase: 'drovo-local',
    ...settings,
  };
  return `window.drovoEnvironment = ${JSON.stringify(environment, null, 2)};\n`;
}
