import { holder } from './holder';

test('a screen that takes an answer and clears it does not turn the order around for the others', () => {
  const answer = holder<string | null>(null);
  const heard: (string | null)[] = [];
  answer.subscribe(value => value && answer.set(null));
  const end = answer.subscribe(value => void heard.push(value));
  answer.set('#piano');
  answer.set('#piano');
  expect(heard).toEqual([null, '#piano', null, '#piano', null]);
  end();
  answer.set('#voice');
  expect(heard).toHaveLength(5);
});

test('a listener that fails keeps neither the others nor the publisher from going on', () => {
  vi.stubGlobal('reportError', () => undefined);
  const status = holder('free');
  const heard: string[] = [];
  status.subscribe((value) => {
    if (value === 'ghost') throw new Error('no such colour');
  });
  status.subscribe(value => void heard.push(value));
  status.set('ghost');
  status.set('offline');
  expect(heard).toEqual(['free', 'ghost', 'offline']);
  vi.unstubAllGlobals();
});
