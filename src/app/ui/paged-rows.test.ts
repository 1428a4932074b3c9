import { PagedRows } from './paged-rows';

interface Row { id: number; text?: string }

/** A backend with rows in pages of three. What stands in `answering` happens before the next answer arrives. */
function list(length: number) {
  let rows: Row[] = Array.from({ length }, (_, index) => ({ id: index + 1 }));
  let answering: (() => void) | null = null;
  const asked: number[] = [];
  const paged = new PagedRows(async (page): Promise<Row[]> => {
    asked.push(page);
    const answer = rows.slice((page - 1) * 3, page * 3);
    await Promise.resolve();
    const happens = answering;
    answering = null;
    happens?.();
    return answer;
  }, row => row.id);
  return {
    paged,
    asked,
    ids: () => paged.rows().map(({ id }) => id),
    store: (change: (rows: Row[]) => Row[]) => rows = change(rows),
    whileAnswering: (happens: () => void) => answering = happens,
  };
}

test('somebody new moves all others: nobody comes twice, and the end is found', async () => {
  const { paged, ids, store } = list(5);
  await paged.restart();
  store(rows => [{ id: 9 }, ...rows]);
  for (const shown of [[1, 2, 3, 4, 5], [1, 2, 3, 4, 5]]) {
    await paged.next();
    expect(ids()).toEqual(shown);
  }
  expect(paged.state()).toBe('complete');
  await paged.refresh();
  expect([ids(), paged.state()]).toEqual([[9, 1, 2, 3, 4, 5], 'complete']);
});

test('a removed row draws up another, which the next page brings', async () => {
  const { paged, ids, store } = list(8);
  await paged.restart();
  await paged.next();
  store(rows => rows.filter(({ id }) => id !== 2));
  paged.remove(2);
  expect(ids()).toEqual([1, 3, 4, 5, 6]);
  await paged.next();
  expect(ids()).toEqual([1, 3, 4, 5, 6, 7, 8]);
});

test('a failed page is asked for again, and only that one', async () => {
  const { paged, asked, ids, whileAnswering } = list(5);
  await paged.restart();
  whileAnswering(() => {
    throw new Error('offline');
  });
  await paged.next();
  expect([ids(), paged.state()]).toEqual([[1, 2, 3], 'failed']);
  await paged.load();
  expect([ids(), paged.state(), asked]).toEqual([[1, 2, 3, 4, 5], 'more', [1, 2, 2]]);
});

test('an answer that is older than a change does not undo it', async () => {
  const { paged, whileAnswering } = list(3);
  await paged.restart();
  whileAnswering(() => {
    paged.remove(1);
    paged.change(2, row => ({ ...row, text: 'read' }));
    paged.add({ id: 4 });
  });
  await paged.refresh();
  expect(paged.rows()).toEqual([{ id: 4 }, { id: 2, text: 'read' }, { id: 3 }]);
});

test('scrolling on during a refresh loses neither', async () => {
  const { paged, ids, store } = list(7);
  await paged.restart();
  store(rows => rows.map(row => row.id === 1 ? { id: 10 } : row));
  await Promise.all([paged.refresh(), paged.next()]);
  expect(ids()).toEqual([10, 2, 3, 4, 5, 6]);
});

test('the list ends where a backend that knows no pages answers the same again', async () => {
  const paged = new PagedRows(async () => [{ id: 1 }, { id: 2 }], row => row.id);
  await paged.restart();
  await paged.next();
  expect([paged.rows().length, paged.state()]).toEqual([2, 'complete']);
});
