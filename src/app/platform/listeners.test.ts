import { Listeners } from './listeners';

test('what is taken over is heard by the newest living owner alone', () => {
  const listeners = new Listeners<{ call: number }>();
  const heard: string[] = [];
  const listen = (name: string) => (id: number) => void heard.push(`${name} ${id}`);
  const deliver = (id: number) => {
    heard.length = 0;
    listeners.deliver('call', id);
    return heard.join(', ');
  };

  const endFirst = listeners.add('call', listen('first'));
  const endSecond = listeners.add('call', listen('second'), true);
  const endThird = listeners.add('call', listen('third'), true);
  expect(deliver(7)).toBe('third 7');
  endSecond();
  endThird();
  expect(deliver(8)).toBe('first 8');
  endFirst();
  expect(listeners.count()).toEqual({});
});
