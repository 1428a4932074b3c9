/** What one press does when nothing lies over the page. "stay" takes the press and does nothing. */
export type BackStep = 'stay' | 'startTab' | 'previousPage' | 'leaveApp';

const PAGES: Record<string, BackStep | undefined> = {
  'start': 'leaveApp',
  'home': 'leaveApp',
  'start-tabs': 'leaveApp',

  'search': 'startTab',
  'modal-search': 'startTab',
  'all-notifications': 'startTab',
  'maps': 'startTab',
  'my-account': 'startTab',
  'my-account-drovante': 'startTab',
  'my-profile': 'startTab',

  'video-chat-module': 'stay',
  'video-receiver-module': 'stay',
  'location-client': 'stay',
  'location-drovante': 'stay',
};

/** `page` is the last part of the address. */
export const stepFrom = (page: string, canGoBack: boolean): BackStep => PAGES[page] ?? (canGoBack ? 'previousPage' : 'leaveApp');
