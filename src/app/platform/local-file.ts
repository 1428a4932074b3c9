import { Capacitor } from '@capacitor/core';

/** The address under which the page can show a file of the phone. */
export const localFile = (url: string): string => Capacitor.convertFileSrc(url);
