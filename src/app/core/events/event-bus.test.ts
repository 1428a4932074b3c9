import { TestBed } from '@angular/core/testing';
import { EventBus } from './event-bus';
import type { Topics } from './topics';

test('a topic that is taken over is heard by the newest living owner alone', () => {
  const bus = TestBed.inject(EventBus);
  const heard: string[] = [];
  const listen = (name: string) => (dark: boolean) => void heard.push(`${name} ${dark}`);
  const publish = (dark: boolean) => {
    heard.length = 0;
    bus.publish('dark-mode:change', dark);
    return heard.join(', ');
  };

  const endFirst = bus.subscribe('dark-mode:change', listen('first'));
  const endSecond = bus.takeOver('dark-mode:change', listen('second'));
  const endThird = bus.takeOver('dark-mode:change', listen('third'));
  expect(publish(true)).toBe('third true');
  endSecond();
  endThird();
  expect(publish(false)).toBe('first false');
  endFirst();
  expect(bus.handlerCounts()).toEqual({});
});

test('at a start, what nobody hears yet is heard later: of taps only the latest, and nothing of a session that has ended', () => {
  const bus = TestBed.inject(EventBus);
  const heard: string[] = [];
  const tap = (...topics: (keyof Topics)[]) => {
    const button = document.createElement('button');
    button.onclick = () => topics.forEach(topic => bus.publish(topic as 'check:permissions'));
    button.click();
  };
  const start = () => {
    bus.keepUnheard();
    tap('info-banner', 'open-creator');
    bus.publish('app:sync-notification');
    tap('check:permissions', 'start-page:logo-click');
  };
  const topics = [
    'info-banner', 'open-creator', 'app:sync-notification', 'check:permissions', 'start-page:logo-click',
  ] as const;

  start();
  bus.dropKept();
  start();
  const [late, ...early] = topics.toReversed();
  for (const topic of early) bus.subscribe(topic, () => heard.push(topic));
  expect(heard).toEqual([]);
  bus.publishKept(true);
  expect(heard).toEqual(['app:sync-notification', 'check:permissions']);
  bus.subscribe(late!, () => heard.push(late!));
  bus.publishKept();
  expect(heard).toEqual(['app:sync-notification', 'check:permissions', 'start-page:logo-click']);
});
