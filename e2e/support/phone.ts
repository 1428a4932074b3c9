// A phone around the app: its shell answers the plugins, notes what they were told, and speaks for the phone.
import type { BrowserContext, Page } from '@playwright/test';

export interface Phone {
  system: 'android' | 'ios';
  /** What a plugin's method answers, by "Plugin.method"; nothing when absent. `{ error }` makes it fail with that text. */
  answers?: Record<string, unknown>;
  /** Settings of the app that differ from the town's. */
  environment?: Record<string, unknown>;
}

/** What the shell does itself. The browser does the rest in its place. */
const PLUGINS: Record<string, string> = {
  App: 'minimizeApp',
  AppSettings: 'open',
  BackgroundMode: 'enable wakeUp unlock moveToForeground',
  Camera: 'checkPermissions requestPermissions',
  Clearnotification: 'clear upload',
  Device: 'getInfo getLanguageTag',
  FacebookSignIn: 'signIn',
  Filesystem: 'writeFile',
  Geolocation: 'checkPermissions requestPermissions',
  GoogleSignIn: 'signIn',
  Haptics: 'vibrate',
  HostedPush: 'start ids',
  KeepAwake: 'keepAwake allowSleep',
  Media: 'getAlbums createAlbum savePhoto saveVideo',
  LocalNotifications: 'schedule cancel cancelAll removeAllDeliveredNotifications',
  ScreenOrientation: 'lock unlock',
  StatusBar: 'setStyle',
  Statusbarheight: 'read',
};

const USUAL: Record<string, unknown> = {
  'Camera.checkPermissions': { camera: 'granted', photos: 'granted' },
  'Geolocation.checkPermissions': { location: 'granted', coarseLocation: 'granted' },
  'HostedPush.ids': { userId: 'this phone' },
  'Statusbarheight.read': '{"height":40}',
};

export const USER_AGENTS: Record<Phone['system'], string> = {
  android:
    'Mozilla/5.0 (Linux; Android 15; Pixel 9; wv) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/140.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148',
};

type Told = [method: string, options: unknown][];
declare const phone: { told: Told; say(event: string, payload: unknown): void };

export async function installPhone(context: BrowserContext, { system, answers, environment = {} }: Phone): Promise<void> {
  const device = { platform: system, operatingSystem: system, model: 'Test phone', osVersion: '18', webViewVersion: '140' };
  const all = { 'Device.getInfo': device, 'Device.getLanguageTag': { value: 'en-US' }, ...USUAL, ...answers };
  await context.addInitScript(shell, { system, plugins: PLUGINS, answers: all, environment: { nativeCallScreens: false, ...environment } });
}

/** Runs in the page, before the app. */
function shell({ system, plugins, answers, environment }: Required<Phone> & { plugins: Record<string, string> }): void {
  const told: Told = [];
  const heard: Record<string, ((payload: unknown) => void)[]> = {};
  const promised = (name: string) => ({ name, rtype: 'promise' });
  const called = (name: string) => ({ name, rtype: 'callback' });
  let settings = {};
  Object.defineProperty(globalThis, 'drovoEnvironment', {
    get: () => settings,
    set: (read) => void (settings = { ...read, ...environment }),
  });
  Object.assign(globalThis, {
    phone: { told, answers, say: (event: string, payload: unknown) => heard[event]?.forEach((hear) => hear(payload)) },
    CapacitorCustomPlatform: { name: system },
    Capacitor: {
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [...methods.split(' ').map(promised), called('addListener'), promised('removeListener')],
      })),
      async nativePromise(plugin: string, method: string, options: unknown): Promise<unknown> {
        told.push([`${plugin}.${method}`, options]);
        const answer = answers[`${plugin}.${method}`] as { error?: string } | undefined;
        if (answer?.error) throw new Error(answer.error);
        return answer;
      },
      async nativeCallback(_plugin: string, _method: string, { eventName }: { eventName: string }, hear: () => void): Promise<string> {
        (heard[eventName] ??= []).push(hear);
        return eventName;
      },
    },
  });
}

/** What a plugin's method was told so far, in order. */
export const told = (page: Page, method: string): Promise<unknown[]> =>
  page.evaluate((name) => phone.told.filter(([known]) => known === name).map(([, options]) => options), method);

/** The commands that the native layer got. */
export const commands = async (page: Page): Promise<unknown[]> =>
  ((await told(page, 'Clearnotification.clear')) as { command: unknown }[]).map(({ command }) => command);

/** The phone reports something: a plugin's event, or one of the native layer. */
export const say = (page: Page, event: string, payload?: unknown): Promise<void> =>
  page.evaluate(([name, record]) => phone.say(name, record), [event, payload] as const);
