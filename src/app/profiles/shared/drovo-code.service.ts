import { inject, resource, type ResourceRef, Service, signal } from '@angular/core';
import { Layers } from '../../core/panels/layers';
import { UserProvider } from '../../core/users/user-provider';
import { CodeScanner } from '../../platform/code-scanner';
import { ApiSharing } from '../../promo/shared/api-sharing';
import { ProfileSharing } from '../../promo/shared/profile-sharing.service';
import { ProfileCard } from './profile-card.service';

const SHEET = 'drovo-code';

/** The DrovoQR: shown to others, and read from their screens. */
@Service()
export class DrovoCode {
  private readonly layers = inject(Layers);
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiSharing);
  private readonly sharing = inject(ProfileSharing);
  private readonly scanner = inject(CodeScanner);
  private readonly card = inject(ProfileCard);

  private readonly wasShown = signal(false);
  /** The own one, as the address of a picture. The server may renew it; until that is here, the one before shows. */
  readonly own: ResourceRef<string | undefined> = resource({
    params: () => this.wasShown() ? this.user.currentUser().id : undefined,
    loader: () => {
      const before = this.own.hasValue() && this.own.value();
      return this.sharing.codePicture().catch((error: unknown) => {
        if (before) return before;
        throw error;
      });
    },
  });

  /** Over when the sheet is closed. */
  show(): Promise<void> {
    this.wasShown.set(true);
    this.own.reload();
    return this.layers.open(SHEET, () => import('../drovo-code-sheet/drovo-code-sheet.component').then(m => m.DrovoCodeSheetComponent));
  }

  close(): void {
    this.layers.close(SHEET);
  }

  /** Shows the profile behind the code that the camera sees. */
  async scan(): Promise<void> {
    const code = await this.scanner.scan();
    if (code) void this.card.open(this.api.qrUser(code));
  }
}
