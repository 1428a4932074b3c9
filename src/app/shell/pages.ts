/*
 * Maps route paths to functions that load page classes, so a page's code is fetched when its
 * function is called and not when the app starts. `auth` is the exception: it is imported
 * statically and merely wrapped in a promise, so that callers can treat it like the others. The
 * keys serve as types as well: page-paths.d.ts extends PagePaths with them, so adding or renaming
 * a key changes what that interface holds. The page with the tabs has a loader of its own beside
 * the record.
 */
import type { Type } from '@angular/core';
import { AuthPage } from '../accounts/auth/auth.page';

/**
 * Answers the class itself, not its module, which is why the imports end in `then(m => m.…)`; an
 * entry without that step would not compile. PAGES is checked against this type with `satisfies`
 * instead of an annotation: an annotation as Record<string, LoadPage> would widen the keys to
 * string, and `keyof typeof PAGES` in page-paths.d.ts would lose the single paths. So 'wallet'
 * stays a key of its own, while its value is still held to this signature. A failed import rejects
 * the promise, and the caller has to deal with it.
 */
type LoadPage = () => Promise<Type<unknown>>;

/** Every page by its route path. What can't stand alone, since it is about somebody, is a panel and has no address. */
export const PAGES = {
  'init': () => import('./init/init.page').then(m => m.InitPage),
  'all-notifications': () =>
    import('../notifications/all-notifications/all-notifications.page').then(m => m.AllNotificationsPage),
  'community': () => import('../help/community/community.page').then(m => m.CommunityPage),
  'dropdown-share': () => import('../promo/dropdown-share/dropdown-share.page').then(m => m.DropdownSharePage),
  'dropdown-user-status': () => import('./dropdown-user-status/dropdown-user-status.page').then(m => m.DropdownUserStatusPage),
  'help-centre': () => import('../help/help-centre/help-centre.page').then(m => m.HelpCentrePage),
  'information': () => import('../help/information/information.page').then(m => m.InformationPage),
  'location-client': () => import('../jobs/location-client/location-client.page').then(m => m.LocationClientPage),
  'location-drovante': () => import('../jobs/location-drovante/location-drovante.page').then(m => m.LocationDrovantePage),
  'map-single-user': () => import('../map/map-single-user/map-single-user.page').then(m => m.MapSingleUserPage),
  'maps': () => import('../map/maps/maps.page').then(m => m.MapsPage),
  'messenger': () => import('../chat/messenger/messenger.page').then(m => m.MessengerPage),
  'modal-account-registered': () => import('../accounts/modal-account-registered/modal-account-registered.page').then(m => m.ModalAccountRegisteredPage),
  'modal-change-app-language': () =>
    import('../settings/modal-change-app-language/modal-change-app-language.page').then(m => m.ModalChangeAppLanguagePage),
  'modal-change-password': () => import('../accounts/modal-change-password/modal-change-password.page').then(m => m.ModalChangePasswordPage),
  'modal-change-pin': () => import('../wallet/modal-change-pin/modal-change-pin.page').then(m => m.ModalChangePinPage),
  'modal-creator-drovante-cancel': () => import('../profiles/modal-creator-drovante-cancel/modal-creator-drovante-cancel.page').then(m => m.ModalCreatorDrovanteCancelPage),
  'modal-delete-from-blocked': () => import('../help/modal-delete-from-blocked/modal-delete-from-blocked.page').then(m => m.ModalDeleteFromBlockedPage),
  'modal-edit-name': () => import('../profiles/modal-edit-name/modal-edit-name.page').then(m => m.ModalEditNamePage),
  'modal-help-centre-response': () =>
    import('../help/modal-help-centre-response/modal-help-centre-response.page').then(m => m.ModalHelpCentreResponsePage),
  'modal-movie-deleted': () => import('../calls/modal-movie-deleted/modal-movie-deleted.page').then(m => m.ModalMovieDeletedPage),
  'modal-movie-download-start': () =>
    import('../calls/modal-movie-download-start/modal-movie-download-start.page').then(m => m.ModalMovieDownloadStartPage),
  'modal-pin': () => import('../wallet/modal-pin/modal-pin.page').then(m => m.ModalPinPage),
  'modal-profile-preview': () =>
    import('../promo/modal-profile-preview/modal-profile-preview.page').then(m => m.ModalProfilePreviewPage),
  'modal-recover-password': () => import('../accounts/modal-recover-password/modal-recover-password.page').then(m => m.ModalRecoverPasswordPage),
  'modal-register-pin': () => import('../wallet/modal-register-pin/modal-register-pin.page').then(m => m.ModalRegisterPinPage),
  'modal-search': () => import('../search/modal-search/modal-search.page').then(m => m.ModalSearchPage),
  'modal-select-distance': () => import('../map/modal-select-distance/modal-select-distance.page').then(m => m.ModalSelectDistancePage),
  'modal-drovante-success': () =>
    import('../account/modal-drovante-success/modal-drovante-success.page').then(m => m.ModalDrovanteSuccessPage),
  'modal-verify-send': () => import('../account/modal-verify-send/modal-verify-send.page').then(m => m.ModalVerifySendPage),
  'my-account': () => import('../account/my-account/my-account.page').then(m => m.MyAccountPage),
  'my-account-drovante': () =>
    import('../drovante/my-account-drovante/my-account-drovante.page').then(m => m.MyAccountDrovantePage),
  'ranking-and-earnings': () =>
    import('../wallet/ranking-and-earnings/ranking-and-earnings.page').then(m => m.RankingAndEarningsPage),
  'saved-movies': () => import('../calls/saved-movies/saved-movies.page').then(m => m.SavedMoviesPage),
  'settings': () => import('../settings/settings/settings.page').then(m => m.SettingsPage),
  'start': () => import('../feed/start/start.page').then(m => m.StartPage),
  'wallet': () => import('../wallet/wallet/wallet.page').then(m => m.WalletPage),
  'video-chat-module': () => import('../calls/video-chat-module/video-chat-module.page').then(m => m.VideoChatModulePage),
  'video-receiver-module': () => import('../calls/video-receiver-module/video-receiver-module.page').then(m => m.VideoReceiverModulePage),
  'dropdown-profile-preview': () => import('../profiles/dropdown-profile-preview/dropdown-profile-preview.page').then(m => m.DropdownProfilePreviewPage),
  'dropdown-user-extra-actions': () => import('../help/dropdown-user-extra-actions/dropdown-user-extra-actions.page').then(m => m.DropdownUserExtraActionsPage),
  'my-profile': () => import('../profiles/my-profile/my-profile.page').then(m => m.MyProfilePage),
  // A newcomer's first screen comes with the app itself.
  'auth': () => Promise.resolve(AuthPage),
  'modal-empty-promo-video': () =>
    import('../promo/modal-empty-promo-video/modal-empty-promo-video.page').then(m => m.ModalEmptyPromoVideoPage),
  'dropdown-my-promo-story-settings': () =>
    import('../promo/dropdown-my-promo-story-settings/dropdown-my-promo-story-settings.page').then(m => m.DropdownMyPromoStorySettingsPage),
  'promo-stories-stats': () => import('../promo/promo-stories-stats/promo-stories-stats.page').then(m => m.PromoStoriesStatsPage),
  'listing-fast-reply': () => import('../chat/listing-fast-reply/listing-fast-reply.page').then(m => m.ListingFastReplyPage),
} satisfies Record<string, LoadPage>;

/**
 * Kept out of PAGES, so 'start-tabs' is not among the keys that PagePaths takes from there.
 * FirstPage calls this together with `PAGES.start()` once it finds a stored token, while the
 * account is still loading, and ignores a failure, since that call only fetches ahead. The module
 * system keeps what has loaded, so a later call gets the same class without fetching it again.
 * Without a token FirstPage calls neither and goes to 'auth', whose class is already there.
 */
export const loadTabs: LoadPage = () => import('./start-tabs/start-tabs.page').then(m => m.StartTabsPage);

