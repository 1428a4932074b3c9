/** The layer that greets a newcomer. */
export const WELCOME_SLIDES = 'account-registered';
