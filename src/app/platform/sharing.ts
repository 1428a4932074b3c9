import { Service } from '@angular/core';
import { Clipboard } from '@capacitor/clipboard';
import { Share } from '@capacitor/share';

/** The system's share sheet. */
@Service()
export class Sharing {
  /** Where there is no share sheet, text and address go to the clipboard ("copied"). Fails when neither works. */
  async share(text: string, url: string): Promise<'shared' | 'cancelled' | 'copied'> {
    const { value: possible } = await Share.canShare();
    if (!possible) {
      await Clipboard.write({ string: `${text} ${url}`.trim() });
      return 'copied';
    }
    try {
      await Share.share({ text, url });
      return 'shared';
    } catch (error) {
      if (/abort|cancel/i.test(String(error))) return 'cancelled';
      throw error;
    }
  }
}
