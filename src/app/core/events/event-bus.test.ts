import { TestBed } from '@angular/core/testing';
import { EventBus } from './event-bus';
import type { Topics } from './topics';

test('at a start, what nobody hears yet is heard later: of taps only the latest, and nothing of a session that has ended', () => {
  const bus = TestBed.inject(EventBus);
  const heard: string[] = [];
  const tap = (...topics: (keyof Topics)[]) => {
    const button = document.createElement('button');
    button.onclick = () => topics.forEach(topic => bus.publish(topic as 'app:panel-missing'));
    button.click();
  };
  const start = () => {
    bus.keepUnheard();
    tap('relogin', 'user:gone');
    bus.publish('session:started');
    tap('app:panel-missing', 'session:ended');
  };
  const topics = ['relogin', 'user:gone', 'session:started', 'app:panel-missing', 'session:ended'] as const;

  start();
  bus.dropKept();
  start();
  const [late, ...early] = topics.toReversed();
  for (const topic of early) bus.subscribe(topic, () => heard.push(topic));
  expect(heard).toEqual([]);
  bus.publishKept(true);
  expect(heard).toEqual(['session:started', 'app:panel-missing']);
  bus.subscribe(late!, () => heard.push(late!));
  bus.publishKept();
  expect(heard).toEqual(['session:started', 'app:panel-missing', 'session:ended']);
});
