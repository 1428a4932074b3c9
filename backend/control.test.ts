import { openTown } from './testing.ts';

test('A fault strikes the next request to its path, once, and a balance is what it was set to', async () => {
  const town = await openTown({ control: true, appURL: 'http://localhost:8100' });
  const order = async (command: string, given: unknown[], origin?: string): Promise<number> => {
    const response = await fetch(`http://127.0.0.1:${town.ports.rest}/control/${command}`, { method: 'POST', body: JSON.stringify(given), headers: origin ? { origin } : {} });
    return response.status;
  };
  const zoe = await town.as('zoe');
  await order('refuse', ['/wallet/', { status: 'error', message: 'No' }]);
  expect(await order('refuse', ['/wallet/'], 'http://elsewhere.test')).toBe(403);
  expect((await zoe('GET', '/my-account/')).status).toBe('ok');
  expect(await zoe('GET', '/wallet/?x=1')).toEqual({ status: 'error', message: 'No' });
  expect((await zoe('GET', '/wallet/')).status).toBe('ok');

  for (const [value, promo] of [[5, 0], [0.6, 0.5], [0, 0]] as const) {
    await order('balance', ['zoe', value, promo]);
    expect((await zoe('GET', '/my-account/')).wallet).toEqual({ value, value_promo: promo });
  }
  await town.close();
});
