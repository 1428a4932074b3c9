import { Component, computed, inject, input } from '@angular/core';
import { IonButton, IonIcon, Platform } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../../core/panels/panel';
import { UserProvider } from '../../../core/users/user-provider';
import { type Permission, Permissions } from '../../../platform/permissions';

export type PermissionKind = 'camera' | 'cameraRoll' | 'microphone' | 'cameraMicrophone' | 'location' | 'locationDrovante';

interface Explained {
  asksFor: Permission[];
  reason: string;
  offer: string;
}

const KINDS: Record<PermissionKind, Explained> = {
  camera: { asksFor: ['camera'], reason: 'permissionCamera', offer: 'permissionAllowCamera' },
  cameraRoll: { asksFor: ['photos'], reason: 'permissionCameraRoll', offer: 'permissionAllowCameraRoll' },
  microphone: { asksFor: ['microphone'], reason: 'permissionMicrophone', offer: 'permissionAllowMicrophone' },
  cameraMicrophone: { asksFor: ['camera', 'microphone'], reason: 'permissionCameraMicrophone', offer: 'permissionAllowCameraMicrophone' },
  location: { asksFor: ['location'], reason: 'permissionLocation', offer: 'permissionAllowLocation' },
  locationDrovante: { asksFor: ['location'], reason: 'permissionLocationDrovante', offer: 'permissionAllowLocation' },
};

/** Tells why the app needs a permission, and offers to give it. Whoever asked checks again at the next try. */
@Component({
  selector: 'permissions-screen',
  imports: [IonButton, IonIcon, TranslatePipe],
  templateUrl: './permissions-screen.component.html',
  styleUrl: './permissions-screen.component.css',
  host: { 'role': 'dialog', 'aria-labelledby': 'permissions-reasons' },
})
export class PermissionsScreenComponent {
  protected readonly panel = inject(Panel);
  private readonly permissions = inject(Permissions);
  private readonly user = inject(UserProvider);
  private readonly platform = inject(Platform);
  readonly permissionName = input.required<PermissionKind>();

  protected readonly closeIcon = closeOutline;
  protected readonly kind = computed(() => KINDS[this.permissionName()]);
  protected readonly reasons = computed(() => {
    const isDrovante = this.user.currentUser().is_drovante ?? false;
    if (this.permissionName() === 'locationDrovante' && !isDrovante) return [];
    const isHidden = this.permissionName() === 'location' && !isDrovante;
    return [this.kind().reason, ...(isHidden ? ['inniUzytkownicyNieWidzaTwojejLokalizacji'] : [])];
  });

  protected async openPermissionsOfApp(): Promise<void> {
    const wanted = this.kind().asksFor;
    if (await this.isAskedNoMore(wanted)) {
      // Without a settings page to open, the screen stays and can be closed.
      await this.permissions.openSettings().then(() => this.panel.close(), () => undefined);
      return;
    }
    await this.permissions.request(...wanted);
    this.panel.close();
  }

  /** An iPhone takes one no for an answer, Android two. Browsers ask again. */
  private async isAskedNoMore(wanted: Permission[]): Promise<boolean> {
    if (!this.platform.is('hybrid')) return false;
    // Android can't tell while the location is switched off, and its question offers to switch it on.
    const unknown = this.platform.is('ios') ? 'denied' : 'prompt';
    const states = await Promise.all(wanted.map(one => this.permissions.state(one).catch(() => unknown)));
    return states.includes('denied');
  }
}
