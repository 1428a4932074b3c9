import { TestBed } from '@angular/core/testing';
import { EventBus } from './event-bus';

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
