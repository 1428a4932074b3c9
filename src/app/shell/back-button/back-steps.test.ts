import type { BackFlag } from '../../core/back-button-options';
import { actionFor, type BackAction } from './back-steps';

interface Case {
  flags?: BackFlag[];
  layers?: string[];
  page?: string;
  canGoBack?: boolean;
}

/** What one press does with these things open. */
const press = ({ flags = [], layers = [], page = 'start', canGoBack = false }: Case): BackAction => actionFor({
  flags: Object.fromEntries(flags.map(flag => [flag, true])),
  page,
  canGoBack,
  isOpen: layer => layers.includes(layer),
});

test.each<[string, Case, BackAction]>([
  ['nothing open on the start tab: leaves the app', {}, { special: 'leaveApp' }],
  ['another tab: goes to the start tab', { page: 'maps', canGoBack: true }, { special: 'startTab' }],
  ['the search over its tab closes first', { page: 'search', layers: ['search-advanced'] }, { closeLayer: 'search-advanced' }],
  ['a call page: nothing', { page: 'video-chat-module', canGoBack: true }, {}],
  ['a call page with its summary: closes that', { page: 'video-chat-module', flags: ['closeTransmission'] },
    { clear: ['closeTransmission'], publish: ['closeTransmission:enable'] }],
  ['any other page: the one before it', { page: 'wallet', canGoBack: true }, { special: 'previousPage' }],
  ['the first page: leaves the app', { page: 'auth' }, { special: 'leaveApp' }],

  ['the scanner holds the press back', { flags: ['preventBack', 'modal', 'dropdown'] }, {}],
  ['the native call screen gets it before everybody', { flags: ['preventBack'], layers: ['video-connection-overlay'] }, { special: 'nativeCall' }],
  ['a sheet closes before the modal under it', { flags: ['modal'], layers: ['bottom-action-container'] }, { publish: ['bottom:close-fast-message'] }],
  ['a popover closes before the modal under it', { flags: ['modal', 'dropdown'] }, { clear: ['dropdown'], publish: ['popover:close'] }],
  ['reactions close before the stories under them', { flags: ['promoStoriesPlayer', 'reactionsStats'] }, { publish: ['reaction_stats:close'] }],
  ['a chat over reactions closes before them', { flags: ['reactionsStats', 'showMessengerFromPromo'] },
    { clear: ['showMessengerFromPromo'], publish: ['app:chat-close'] }],
  ['the report form closes and leaves its modal open', { flags: ['modal'], layers: ['report-problem'] }, { closeLayer: 'report-problem' }],
  ['the field editor closes before the modal that opened it', { flags: ['modalEditInput'], layers: ['edit-profile-input'] },
    { closeLayer: 'edit-profile-input' }],
  ['the verification form asks first', { flags: ['modal'], layers: ['verify-form'] }, { special: 'askToQuit' }],
  ['add cash over a profile from the notifications waits for it', { flags: ['bottomAddCash', 'showProfileFromNotifications'] },
    { clear: ['showProfileFromNotifications'], publish: ['close-user-profile-notifications'] }],
])('%s', (_title, open, action) => {
  expect(press(open)).toEqual(action);
});
