import type { MaskitoOptions } from '@maskito/core';
import { MOST_OFFERED_CENTS } from '@contract/words';

/** Arabic and Persian keyboards have digits and a point of their own; many others type a comma. */
export const latin = (text: string): string =>
  text.replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) & 15)).replace(/[,٫]/g, '.');

/** For fields that take dollars: up to six characters, whole cents. */
export const AMOUNT_MASK: MaskitoOptions = {
  mask: /^(?!.{7})\d*(\.\d{0,2})?$/,
  preprocessors: [({ elementState, data }) => ({ elementState, data: latin(data) })],
};

const HIGHEST_RATE = MOST_OFFERED_CENTS / 100;

/** For an hourly price that somebody names. What would be higher than the highest becomes that. */
export const RATE_MASK: MaskitoOptions = {
  mask: /^\d{0,6}(\.\d{0,2})?$/,
  preprocessors: [({ elementState, data }) => ({ elementState, data: latin(data).replace(/[^\d.]/g, '') })],
  postprocessors: [state => Number(state.value) > HIGHEST_RATE ? { value: `${HIGHEST_RATE}`, selection: [8, 8] } : state],
};

/** For whole numbers of up to three digits. Of a pasted text its digits stay. */
export const COUNT_MASK: MaskitoOptions = {
  mask: /^\d{0,3}$/,
  preprocessors: [({ elementState, data }) => ({ elementState, data: latin(data).replace(/\D/g, '') })],
};
