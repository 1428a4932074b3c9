import { isAdult } from './profile-rules';

test('somebody may be a Drovante from the 18th birthday on', () => {
  const today = new Date(2027, 5, 15, 12);
  expect([isAdult('2009-06-15', today), isAdult('2009-06-16', today), isAdult(null, today)]).toEqual([true, false, false]);
});
