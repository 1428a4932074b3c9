import { TestBed } from '@angular/core/testing';
import { ModalController, PopoverController } from '@ionic/angular';
import { Opened } from './opened';
import { Overlays } from './overlays';
import { Panel } from './panel';

/** Lets everything happen that doesn't wait for the person. */
const settle = () => new Promise(resolve => setTimeout(resolve));

/** An Ionic modal without its looks. Its component can be had from its injector. */
function modal({ injector }: { injector: { get(type: typeof Panel): Panel } }) {
  let dismiss: (data?: unknown) => void;
  const dismissed = new Promise<{ data?: unknown }>(resolve => dismiss = data => resolve({ data }));
  panels.push(injector.get(Panel));
  return Object.assign(document.createElement('ion-modal'), { present: async () => undefined, dismiss: dismiss!, onWillDismiss: () => dismissed });
}

let panels: Panel[];

beforeEach(() => {
  panels = [];
  document.body.innerHTML = '<ion-router-outlet><ion-tabs><button></button></ion-tabs><p>A strip</p><layer-host><div class="layer" tabindex="-1"></div></layer-host></ion-router-outlet>';
  TestBed.configureTestingModule({
    providers: [{ provide: ModalController, useValue: { create: async (options: never) => modal(options) } }, { provide: PopoverController, useValue: {} }],
  });
});

test('a press closes the topmost alone, unless something inside it takes the press', async () => {
  const [opened, overlays] = [TestBed.inject(Opened), TestBed.inject(Overlays)];
  const closed: unknown[] = [];
  const open = async (name: string) => {
    void overlays.modal(async () => Object).then(answer => closed.push(name, answer));
    await settle();
  };
  await open('settings');
  opened.add({ dismiss: () => closed.push('summary') })();
  await open('editor');
  await open('question');
  // A form would take an answer for a refusal.
  expect(panels[2]!.close('yes')).toBeUndefined();
  await settle();
  expect(closed.splice(0)).toEqual(['question', 'yes']);

  let isFullPage = true;
  panels[1]!.mayClose = () => !isFullPage;
  expect([await opened.dismissTop(), closed]).toEqual([true, []]);
  isFullPage = false;
  await opened.dismissTop();
  await opened.dismissTop();
  await settle();
  expect(closed).toEqual(['editor', undefined, 'settings', undefined]);
  expect(await opened.dismissTop()).toBe(false);

  // Pressed while it was still being loaded, it doesn't come up later.
  const unwanted = overlays.modal(async () => Object);
  expect(await opened.dismissTop()).toBe(true);
  expect([await unwanted, await opened.dismissTop()]).toEqual([undefined, false]);
});

test('whoever covers the page takes the keyboard and gives it back; what fills the screen hides it once it has come in', async () => {
  const opened = TestBed.inject(Opened);
  const page = document.querySelector<HTMLElement>('ion-router-outlet')!;
  const [button, tabs, conversation] = [page.querySelector('button')!, page.querySelector('ion-tabs')!, page.querySelector<HTMLElement>('.layer')!];
  const sheet = Object.assign(document.createElement('div'), { className: 'layer', tabIndex: -1 });
  document.body.append(sheet);
  const state = () => [document.activeElement, !!tabs.inert, !!page.inert, tabs.classList.contains('out-of-sight')];

  button.focus();
  const endSheet = opened.add({ element: sheet, dismiss: () => endSheet() });
  expect(state()).toEqual([sheet, false, true, false]);
  // What opens over the tabs meanwhile lies under the sheet.
  const endConversation = opened.add({ element: conversation, comingIn: Promise.resolve(), dismiss: () => endConversation() });
  await settle();
  expect([...state(), conversation.inert]).toEqual([sheet, false, true, true, true]);
  await opened.dismissTop();
  expect([page.inert, tabs.inert, conversation.inert]).toEqual([false, true, false]);
  await opened.dismissTop();
  expect(state()).toEqual([button, false, false, false]);
});
