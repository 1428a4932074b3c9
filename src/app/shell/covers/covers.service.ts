import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { Layers } from '../../core/panels/layers';
import { AppWindow } from '../../platform/app-window';
import { injectLater } from '../../platform/inject-later';
import type { PermissionKind } from '../topics';
import { ABUSE_CONTENT, PERMISSIONS_SCREEN, TECHNICAL_BREAK } from './cover-names';

/** What may cover the app from its first moment on, signed in or not. */
@Service()
export class Covers {
  private readonly layers = inject(Layers);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly window = inject(AppWindow);
  private readonly user = injectLater(() => import('../../core/users/user-provider').then(m => m.UserProvider));
  private isBreak = false;

  begin(): void {
    this.socket.on('show-technical-break', () => this.showTechnicalBreak());
    // The break may have ended while nothing could tell.
    this.socket.connected$.subscribe(() => void this.lookAfterBreak());
    this.socket.on('hide-technical-break', () => this.window.restart());
    this.bus.subscribe('permission-request', kind => this.explainPermission(kind));
    this.bus.subscribe('account-show-loading', () => this.celebratePublishedProfile());
  }

  showAbuseContent(card: 'yellow-card' | 'red-card'): void {
    void this.layers.open(ABUSE_CONTENT,
      () => import('./abuse-content/abuse-content.component').then(m => m.AbuseContentComponent), { inputs: { card } });
  }

  showTechnicalBreak(): void {
    this.isBreak = true;
    void this.layers.open(TECHNICAL_BREAK,
      () => import('./technical-break/technical-break.component').then(m => m.TechnicalBreakComponent), { kind: 'cover' });
  }

  private async lookAfterBreak(): Promise<void> {
    if (!this.isBreak) return;
    const user = await this.user();
    // Without an answer the next connection asks again.
    const answered = await user.getMyAccountAndData().then(() => true, () => false);
    if (answered && !user.currentUser().technicalBreak) this.window.restart();
  }

  private explainPermission(permissionName: PermissionKind): void {
    void this.layers.open(PERMISSIONS_SCREEN,
      () => import('./permissions-screen/permissions-screen.component').then(m => m.PermissionsScreenComponent),
      { inputs: { permissionName } });
  }

  private celebratePublishedProfile(): void {
    void this.layers.open('creator-is-finished',
      () => import('./logo-cover/logo-cover.component').then(m => m.LogoCoverComponent), { inputs: { fades: true } });
    setTimeout(() => this.layers.close('creator-is-finished'), 1000);
  }
}
