import { Service } from '@angular/core';
import { format } from 'date-fns';

/** A moment in ms as chats show it: in this device's time, wherever the server thinks it is. */
export const chatStamp = (at: number | Date) => ({
  date: format(at, 'dd.MM'),
  date_long: format(at, 'dd.MM.yyyy'),
  time: format(at, 'HH:mm'),
  dateTime: format(at, 'dd.MM @ HH:mm'),
});

/** The stamps of chat messages, in the device's time. */
@Service()
export class TimeAndDate {
  getShortCurrentDate = (): string => chatStamp(new Date()).date;
  getLongCurrentDate = (): string => chatStamp(new Date()).date_long;
  getShortCurrentTime = (): string => chatStamp(new Date()).time;
  getChatCurrentDateTime = (): string => chatStamp(new Date()).dateTime;
}
