import { Service } from '@angular/core';
import { format } from 'date-fns';

/** The stamps of chat messages, in the device's time. */
@Service()
export class TimeAndDate {
  getShortCurrentDate = (): string => format(new Date(), 'dd.MM');
  getLongCurrentDate = (): string => format(new Date(), 'dd.MM.yyyy');
  getShortCurrentTime = (): string => format(new Date(), 'HH:mm');
  getChatCurrentDateTime = (): string => format(new Date(), 'dd.MM @ HH:mm');
}
