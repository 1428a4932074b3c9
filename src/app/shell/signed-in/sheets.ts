import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/event-bus';
import { type End, Subscriptions } from '../../core/listeners';
import type { RoomHandlers } from '../../core/room-handlers';
import { BottomSheet } from '../shared/bottom-action-container/bottom-sheet.service';

/** The topics that open the bottom sheet. */
@Service()
export class Sheets implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly sheet = inject(BottomSheet);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('app:bottom:share-menu', () => void this.sheet.open({ kind: 'share' })),
      this.bus.subscribe('app:bottom:change-status', () => void this.sheet.open({ kind: 'status' })),
      this.bus.subscribe('app:bottom:wallet', () => void this.sheet.open({ kind: 'wallet' })),
      this.bus.subscribe('app:bottom:user-actions', user => void this.sheet.open({ kind: 'user', user })),
      this.bus.subscribe('app:bottom:user-actions-report', user => void this.sheet.open({ kind: 'chat', user })),
      this.bus.subscribe('app:bottom:fast-message', news => void this.sheet.open({ kind: 'fast-message', news })),
      this.bus.subscribe('app:bottom:close', () => this.sheet.close()),
      () => this.sheet.close(),
    );
    return () => subscriptions.end();
  }
}
