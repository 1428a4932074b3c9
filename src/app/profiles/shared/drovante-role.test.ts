import { TestBed } from '@angular/core/testing';
import type { ProfileRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { ApiProfile } from '../../core/requests/api-profile';
import { GlobalVar } from '../../core/users/global-var';
import { Toasts } from '../../ui/toasts';
import { DrovanteRole, missingForDrovante } from './drovante-role.service';

const complete = { location: 'Warsaw', price: 36, birth_date: '2007-12-31' };

test.each([
  [{}, null],
  [{ birth_date: '2008-01-01' }, 'ProszeZmienicWiek'],
  [{ price: 0 }, 'ProszeUzupelnicStawke'],
  [{ location: '', birth_date: null }, 'ProszeUzupelnicLokalizacjeWiek'],
  [{ location: null, price: NaN, birth_date: null }, 'ProszeUzupelnicLokalizacjeStawkeWiek'],
])('a profile with %o lacks %s', (fields, missing) => {
  expect(missingForDrovante({ ...complete, ...fields }, 2025)).toBe(missing);
});

test('a Drovante who clears the price is none any more, by the same save', async () => {
  const updateProfile = vi.fn(async () => ({}));
  const setIsDrovante = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiProfile, useValue: { updateProfile } },
      { provide: GlobalVar, useValue: { setIsDrovante } },
      { provide: AppDatabase, useValue: { own: { updateUserConfigContent: async () => undefined } } },
      { provide: Toasts, useValue: {} },
    ],
  });
  const profile = { ...complete, id: 1, is_drovante: true } as ProfileRecord;
  const role = TestBed.inject(DrovanteRole);
  expect(await role.updateProfile(profile, { price: 0 })).toMatchObject({ price: 0, is_drovante: false });
  expect(updateProfile).toHaveBeenLastCalledWith({ price: 0, is_drovante: false });
  expect(setIsDrovante).toHaveBeenCalledWith(false);
  await role.updateProfile({ ...profile, price: 0 }, { nick: 'ola' });
  expect(updateProfile).toHaveBeenLastCalledWith({ nick: 'ola' });
});
