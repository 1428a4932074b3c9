import { differenceInYears, parseISO } from 'date-fns';
import type { OwnAccount } from '@contract/records';
import { ADULT } from '@contract/words';

/** On the day itself; without a date nobody is. */
export const isAdult = (birthDate: string | null | undefined, today = new Date()): boolean =>
  !!birthDate && differenceInYears(today, parseISO(birthDate)) >= ADULT;

/** What nobody leaves the creator's first step without. */
export const hasBasicData = ({ location, price, birth_date }: Partial<OwnAccount>): boolean =>
  !!location && Number(price) > 0 && isAdult(birth_date);
