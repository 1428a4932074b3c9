import { Service } from '@angular/core';

/** What can be open over a page. The back button closes the first one that is, in the order of its own table. */
export type BackFlag =
  | 'preventBack' | 'closeHighest' | 'promoStoriesPlayer' | 'promoStoriesPlayerBottomActions'
  | 'promoVideoHorizontalProfile' | 'promoVideoHorizontal' | 'modalEditInput' | 'reactionsStats'
  | 'reactionsStatsPopover' | 'reactionsStatsChat' | 'reactionsStatsEdit' | 'bottomAddCash' | 'bottomAddTip'
  | 'bottomRecall' | 'modalGallery' | 'showMessengerFromPromo' | 'modalBlockReport' | 'videoFromMap'
  | 'videoFromModalMap' | 'makeDeal' | 'calendar' | 'actionSheet' | 'promoVideoInProfile' | 'videoInProfile'
  | 'dropdown' | 'promoVideoFullscreenProfile' | 'promoVideoFullscreen' | 'showProfileInModal'
  | 'modalFromBottomContent' | 'bottomContent' | 'sendMoney' | 'showProfileFromWallet' | 'showProfileFromMessenger'
  | 'modal' | 'modalSettingsSection' | 'modalSettings' | 'showProfileFromNotifications' | 'showProfile'
  | 'showProfileFromChatHistory' | 'modalDrovanteEdit' | 'chatHistory' | 'closeTransmission';

export type BackFlags = Partial<Record<BackFlag, boolean>>;

/** What is open in this window. It isn't stored: another tab of the browser has overlays of its own. */
@Service()
export class BackButtonOptions {
  private flags: BackFlags = {};
  /** A flag stands here once for each overlay that carries it: stacked ones may share theirs. */
  private open: BackFlag[] = [];

  read(): BackFlags {
    return this.flags;
  }

  set(flag: BackFlag, open: boolean): void {
    this.flags = { ...this.flags, [flag]: open };
  }

  opened(flag: BackFlag): void {
    this.open.push(flag);
    this.set(flag, true);
  }

  closed(flag: BackFlag): void {
    const index = this.open.indexOf(flag);
    if (index >= 0) this.open.splice(index, 1);
    this.set(flag, this.open.includes(flag));
  }

  reset(): void {
    this.open = [];
    this.flags = {};
  }
}
