import type { BackFlag, BackFlags } from '../../core/back-button-options';
import type { CloseTopic } from '../../core/overlays';

/** What the app looks like when the back button is pressed. */
export interface Situation {
  flags: BackFlags;
  /** The last part of the address. */
  page: string;
  canGoBack: boolean;
  /** App-wide panels by name. */
  isOpen(layer: string): boolean;
}

/** What one press does, in this order. An empty action takes the press and does nothing. */
export interface BackAction {
  clear?: BackFlag[];
  closeLayer?: string;
  publish?: (CloseTopic | 'app:chat-close')[];
  special?: 'nativeCall' | 'askToQuit' | 'startTab' | 'previousPage' | 'leaveApp';
}

type BackStep = (now: Situation) => BackAction | false | undefined;

/** When the flag is set and none of `unless` is: clears it and tells its owner to close. */
const flag = (name: BackFlag, publish: BackAction['publish'], unless: BackFlag[] = []): BackStep =>
  ({ flags }) => !!flags[name] && !unless.some(other => flags[other]) && { clear: [name], publish };

/** A panel that lies over what has the flag closes first and leaves the flag set. */
const panelOver = (name: BackFlag, layer: string): BackStep =>
  ({ flags, isOpen }) => !!flags[name] && isOpen(layer) && { closeLayer: layer };

const onPage = (pages: string[], action: BackAction): BackStep => ({ page }) => pages.includes(page) && action;

const OVER_STORIES: BackFlag[] = ['reactionsStats', 'promoVideoHorizontalProfile'];
const OVER_REACTIONS: BackFlag[] = ['showMessengerFromPromo', 'modalGallery', 'videoInProfile'];
const OVER_SHEETS: BackFlag[] = ['showProfileFromNotifications'];

/** What closes before what. The first step that answers an action takes the press. */
const STEPS: readonly BackStep[] = [
  ({ isOpen }) => isOpen('video-connection-overlay') && { special: 'nativeCall' },
  ({ flags }) => !!flags.preventBack && {},
  // A full-page video in the sheet gets small first; the sheet knows.
  ({ isOpen }) => isOpen('bottom-action-container') && { publish: ['bottom:close-fast-message'] },
  flag('closeHighest', ['close-highest-element']),

  flag('promoStoriesPlayerBottomActions', ['promo-story:bottom-actions:close'], OVER_STORIES),
  ({ flags, isOpen }) => !!flags.promoStoriesPlayer && !OVER_STORIES.some(over => flags[over])
    && isOpen('report-problem') && { clear: ['modal'], closeLayer: 'report-problem' },
  flag('promoStoriesPlayer',
    ['video:top-promo-pause', 'app:video-promo-horizontal-close', 'start-tabs:video-promo-horizontal-close'], OVER_STORIES),
  flag('promoVideoHorizontalProfile', ['promoVideoHorizontalProfile:close']),
  flag('promoVideoHorizontal', ['status-bar-dark', 'app:video-promo-horizontal-close']),
  panelOver('modalEditInput', 'edit-profile-input'),
  flag('modalEditInput', ['close-modal-edit-input']),
  ({ flags, isOpen }) => !!(flags.reactionsStats || flags.reactionsStatsPopover) && !OVER_REACTIONS.some(over => flags[over])
    && (isOpen('user-profile') ? { closeLayer: 'user-profile' } : { publish: ['reaction_stats:close'] }),
  flag('bottomAddCash', ['close-add-cash', 'app:close-add-cash'], OVER_SHEETS),
  ({ flags }) => !!flags.bottomAddTip && !OVER_SHEETS.some(over => flags[over])
    && { clear: ['bottomAddTip'], closeLayer: 'tip-box', publish: ['close-add-tip'] },
  flag('bottomRecall', ['close-recall'], OVER_SHEETS),
  flag('modalGallery', ['gallery-modal:close']),
  panelOver('showMessengerFromPromo', 'report-problem'),
  ({ flags }) => !!flags.showMessengerFromPromo && !!flags.modalBlockReport
    && { clear: ['modalBlockReport'], publish: ['modal:close-block-report'] },
  flag('showMessengerFromPromo', ['app:chat-close']),
  flag('videoFromMap', ['status-bar-dark', 'maps:close-promo-video']),
  flag('videoFromModalMap', ['status-bar-dark', 'modal-map:close-promo-video']),
  flag('makeDeal', ['make-deal:close']),
  flag('calendar', ['calendar:close']),
  flag('actionSheet', ['actionSheet:close']),
  flag('promoVideoInProfile', ['promoVideoInProfile:close']),
  flag('videoInProfile', ['status-bar-dark', 'videoInProfile:close']),
  flag('dropdown', ['popover:close']),
  flag('promoVideoFullscreenProfile', ['video-swiper:slide-to-video']),
  flag('promoVideoFullscreen', [
    'status-bar-dark', 'video-swiper:close-video', 'app:video-promo-horizontal-close', 'search:video-promo-close',
    'play-video:stop-start-content',
  ]),
  flag('showProfileInModal', ['showProfileInModal:close']),
  flag('modalFromBottomContent', ['modalFromBottomContent:close']),
  flag('bottomContent', ['bottomContent:close']),
  flag('sendMoney', ['sendMoney:close']),
  flag('showProfileFromWallet', ['close-user-profile-wallet']),
  ({ flags }) => !!flags.showProfileFromMessenger
    && { clear: ['showProfileFromMessenger', 'modal'], publish: ['close-user-profile-notifications'] },

  panelOver('modal', 'report-problem'),
  ({ flags }) => !!flags.modal && !!flags.modalBlockReport
    && { clear: ['modalBlockReport'], publish: ['modal:close-block-report'] },
  ({ flags, isOpen }) => !!flags.modal && isOpen('verify-form') && { special: 'askToQuit' },
  panelOver('modal', 'edit-profile-input'),
  panelOver('modal', 'edit-tags'),
  panelOver('modal', 'edit-select-language'),
  flag('modal', ['modal:close']),
  flag('modalSettingsSection', ['modal-settings:close-section']),
  flag('modalSettings', ['modal-settings:close']),
  flag('showProfileFromNotifications', ['close-user-profile-notifications']),
  flag('showProfile', ['close-user-profile', 'close-user-profile-in-map']),
  flag('showProfileFromChatHistory', ['close-user-profile-notifications']),
  panelOver('modalDrovanteEdit', 'edit-profile-input'),
  flag('modalDrovanteEdit', ['close-modal-drovante-edit']),
  flag('chatHistory', ['app:hide-messenger-history']),

  onPage(['start', 'home', 'start-tabs'], { special: 'leaveApp' }),
  ({ page, isOpen }) => ['search', 'modal-search'].includes(page)
    && isOpen('search-advanced') && { closeLayer: 'search-advanced' },
  onPage(['maps', 'my-account', 'my-account-drovante', 'all-notifications', 'modal-search', 'search', 'my-profile'], { special: 'startTab' }),
  flag('closeTransmission', ['closeTransmission:enable']),
  onPage(['location-client', 'location-drovante', 'video-receiver-module', 'video-chat-module'], {}),
  ({ canGoBack }) => canGoBack && { special: 'previousPage' },
];

export function actionFor(now: Situation): BackAction {
  for (const step of STEPS) {
    const action = step(now);
    if (action) return action;
  }
  return { special: 'leaveApp' };
}
