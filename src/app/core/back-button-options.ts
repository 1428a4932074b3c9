import { inject, Service } from '@angular/core';
import { KeyValueStore } from './key-value-store';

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

/** The stored record of what is open. */
@Service()
export class BackButtonOptions {
  private readonly storage = inject(KeyValueStore);
  /** A flag stands here once for each overlay that carries it: stacked ones may share theirs. */
  private open: BackFlag[] = [];

  async read(): Promise<BackFlags> {
    return (await this.storage.get('back-button-options')) ?? {};
  }

  async set(flag: BackFlag, open: boolean): Promise<void> {
    await this.storage.update('back-button-options', flags => ({ ...flags, [flag]: open }));
  }

  opened(flag: BackFlag): Promise<void> {
    this.open.push(flag);
    return this.set(flag, true);
  }

  closed(flag: BackFlag): Promise<void> {
    const index = this.open.indexOf(flag);
    if (index >= 0) this.open.splice(index, 1);
    return this.set(flag, this.open.includes(flag));
  }

  async reset(): Promise<void> {
    this.open = [];
    await this.storage.set('back-button-options', {});
  }
}
