// Opens the app as somebody of the demo town, in a browser context of their own.
import type { Browser, BrowserContextOptions, Page } from '@playwright/test';
import { refuses } from '../../contract/records.ts';
import type { UiLanguage } from '../../contract/words.ts';
import type { Servers } from '../../scripts/servers.ts';
import { installPhone, type Phone, USER_AGENTS } from './phone.ts';

export const PASSWORD = 'drovo-demo';

export interface PersonOptions {
  /** Page to open, "start-tabs"; the app's own choice when absent. */
  route?: string;
  language?: UiLanguage;
  dark?: boolean;
  width?: number;
  height?: number;
  /** The app runs in a phone's shell, which notes what it is told. */
  phone?: Phone;
  /** Anything else that Playwright can give a browser context. */
  context?: BrowserContextOptions;
}

/** With each page Chromium loads two more for its address bar, which nobody sees: a quarter of the work of opening the app. */
const ADDRESS_BAR = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'];
/** What Playwright switches off itself. Of several such lists Chromium reads the last one alone. */
const SWITCHED_OFF = [
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
];

export const CHROMIUM_ARGS = [
  `--disable-features=${[...ADDRESS_BAR, ...SWITCHED_OFF].join()}`,
  '--use-fake-device-for-media-stream',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-quic',
  '--no-first-run',
  // A page of the backend in ours would else lie in a process of its own, where a click misses a button that the page moves.
  '--disable-site-isolation-trials',
];

/** Without a nick nobody is signed in. */
export async function openPerson(
  browser: Browser,
  servers: Servers,
  nick: string | null,
  { route = '', language = 'en', dark = false, width = 430, height = 932, phone, context: more }: PersonOptions = {},
  onError: (text: string) => void = () => {},
): Promise<Page> {
  const context = await browser.newContext({
    baseURL: servers.url,
    viewport: { width, height },
    isMobile: true,
    hasTouch: true,
    locale: language,
    colorScheme: dark ? 'dark' : 'light',
    geolocation: { latitude: 52.2297, longitude: 21.0122 },
    permissions: ['camera', 'microphone', 'geolocation', 'notifications', 'clipboard-read', 'clipboard-write'],
    ...(phone && { userAgent: USER_AGENTS[phone.system] }),
    ...more,
  });
  if (phone) await installPhone(context, phone);
  const page = await context.newPage();
  page.on('pageerror', (error) => onError(error.stack || String(error)));
  page.on('console', (message) => {
    if (message.type() === 'error') onError(`${message.text()} (${message.location().url})`);
  });
  const signedIn = nick ? await signIn(servers, nick, language, dark) : {};
  const stored = await page.addInitScript(store, { ...signedIn, translator: language, dark_mode: dark });
  await page.goto(`/${route}`);
  await stored.dispose();
  return page;
}

/** How everybody sees Ola and Bartek. */
export const shownAs = ({ backend: { people, town } }: Servers): string[] =>
  ['ola', 'bartek'].map((nick) => people.presence(town.byNick(nick)!).status_title);

/** Language and dark mode belong to the account, too: the server writes in the one, and the app takes over the other. */
async function signIn({ ports }: Servers, nick: string, application_language: UiLanguage, dark_mode: boolean): Promise<object> {
  const send = async (method: string, path: string, body: object, token = ''): Promise<Record<string, never>> => {
    const url = `http://localhost:${ports.rest}/en/api${path}`;
    const reply = await fetch(url, { method, body: JSON.stringify(body), headers: { Authorization: `Bearer ${token}` } });
    const record = await reply.json();
    if (!reply.ok || refuses(record)) throw new Error(`${nick} can't sign in: ${JSON.stringify(record)}`);
    return record;
  };
  const { token, id, profile } = await send('POST', '/login/', {
    email: `${nick}@drovo.test`,
    password: PASSWORD,
    fcm_token: '',
    device_id: '',
  });
  await send('PUT', '/user/config/', { application_language }, token);
  await send('PUT', '/user/profile/', { dark_mode }, token);
  const { gender, is_drovante = false } = profile;
  return { token, user_id: id, user_gender: gender, is_drovante };
}

/**
 * Runs in the page before the app: writes what its key-value store will read, and the token for the phone's native layer.
 * Whoever opens a new database fills it before anybody else gets it.
 */
function store(values: Record<string, unknown>): void {
  localStorage.setItem('CapacitorStorage.token', JSON.stringify(values['token'] ?? null));
  const opening = indexedDB.open('__drovantedb', 1);
  opening.onupgradeneeded = () => {
    const stored = opening.result.createObjectStore('keyvaluepairs');
    for (const [key, value] of Object.entries(values)) stored.put(value, key);
  };
  opening.onsuccess = () => opening.result.close();
}
