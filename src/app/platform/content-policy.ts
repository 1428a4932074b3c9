import type { Environment } from './environment';

/** Hosts of the outside services, each allowed only when it is configured. */
const SERVICES: { setting: keyof Environment; scripts?: string[]; frames?: string[]; requests?: string[] }[] = [
  {
    setting: 'paypalClientId',
    scripts: ['https://www.paypal.com', 'https://www.paypalobjects.com'],
    frames: ['https://www.paypal.com', 'https://www.sandbox.paypal.com'],
  },
  // Google and Facebook sign people in through windows of their own.
  { setting: 'facebookAppId', requests: ['https://graph.facebook.com'] },
];
const VIDEO_PLAYER = 'https://www.youtube-nocookie.com';

/** The page's content-security policy: the app itself and the configured hosts, no inline script but the page's own, which has run by then. */
export function contentPolicy(environment: Environment): string {
  const backend = backendOrigins(environment);
  const services = SERVICES.filter(({ setting }) => environment[setting]);
  const scripts = services.flatMap(service => service.scripts ?? []);
  const frames = services.flatMap(service => service.frames ?? []);
  const requests = services.flatMap(service => service.requests ?? []);
  const policy = {
    'default-src': ["'self'"],
    'script-src': ["'self'", ...scripts],
    // Components bring their styles along when they are first shown.
    'style-src': ["'self'", "'unsafe-inline'", ...scripts],
    'worker-src': ["'self'", 'blob:'],
    'img-src': ["'self'", 'data:', 'blob:', ...backend],
    'media-src': ["'self'", 'data:', 'blob:', ...backend],
    'connect-src': ["'self'", 'data:', 'blob:', ...backend, ...scripts, ...frames, ...requests],
    'frame-src': ["'self'", VIDEO_PLAYER, ...frames, ...(environment.paypalClientId ? [] : [new URL(environment.apiServerURL).origin])],
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
    'form-action': ["'self'"],
  };
  return Object.entries(policy).map(([name, sources]) => [name, ...new Set(sources)].join(' ')).join('; ');
}

/** Each server for requests, pictures and sockets. */
function backendOrigins(environment: Environment): string[] {
  const { apiServerURL, uploadServerURL, storyUploadURL, webServerURL, socketServerURL, mapServiceURL, mapStyle } = environment;
  const hosts = [apiServerURL, uploadServerURL, storyUploadURL, webServerURL, mapServiceURL, mapStyle].filter(Boolean);
  const { socketPort, signallingPort, messengerPort, streamPort, filePort } = environment;
  for (const port of [socketPort, signallingPort, messengerPort, streamPort, filePort]) {
    // The sockets' host, and the same ports of the server that answers the requests.
    hosts.push(`${socketServerURL}${port}`, `${new URL(apiServerURL).protocol}//${new URL(apiServerURL).hostname}${port}`);
  }
  return hosts.flatMap((address) => {
    const { protocol, host } = new URL(address);
    return /^(https|wss):$/.test(protocol) ? [`https://${host}`, `wss://${host}`] : [`http://${host}`, `ws://${host}`];
  });
}
