import { TestBed } from '@angular/core/testing';
import { ModalController, PopoverController } from '@ionic/angular';
import { BackButtonOptions } from './back-button-options';
import { EventBus } from './event-bus';
import { Layers } from './layers';
import { Overlays } from './overlays';

class Page {}
const load = async () => Page;
/** Lets everything happen that doesn't wait for the person. */
const settle = () => new Promise(resolve => setTimeout(resolve));

/** An Ionic overlay without its looks. */
function overlay() {
  let dismiss: (data?: unknown) => void;
  const dismissed = new Promise<{ data?: unknown }>(resolve => dismiss = data => resolve({ data }));
  return { present: async () => undefined, dismiss: dismiss!, onDidDismiss: () => dismissed };
}

test('stacked overlays close one press at a time, and the back flag stays until the last', async () => {
  const modals = [overlay(), overlay()];
  TestBed.configureTestingModule({
    providers: [
      { provide: ModalController, useValue: { create: async () => modals.shift() } },
      { provide: PopoverController, useValue: {} },
    ],
  });
  const overlays = TestBed.inject(Overlays);
  const bus = TestBed.inject(EventBus);
  const flags = TestBed.inject(BackButtonOptions);
  const closed: string[] = [];
  const pressBack = async () => {
    bus.publish('modal:close');
    await settle();
    return [flags.read().modal, ...closed.splice(0)];
  };

  const open = { flag: 'modal', closeTopic: 'modal:close' } as const;
  void overlays.modal(load).then(() => closed.push('settings'));
  await settle();
  void TestBed.inject(Layers).open('profile', load, open).then(() => closed.push('profile'));
  await settle();
  void overlays.modal(load).then(() => closed.push('gallery'));
  await settle();

  expect(await pressBack()).toEqual([true, 'gallery']);
  expect(await pressBack()).toEqual([true, 'profile']);
  expect(await pressBack()).toEqual([false, 'settings']);
  expect(bus.handlerCounts()).toEqual({});
});
