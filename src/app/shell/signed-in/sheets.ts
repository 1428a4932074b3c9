import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/event-bus';
import { type End, Subscriptions } from '../../core/listeners';
import { Layers } from '../../core/layers';
import type { RoomHandlers } from '../../core/room-handlers';
import { BottomSheet } from '../shared/bottom-action-container/bottom-sheet.service';

/** The topics that open the bottom sheet, and the panel that stands in for the creator. */
@Service()
export class Sheets implements RoomHandlers {
  private readonly bus = inject(EventBus);
  private readonly sheet = inject(BottomSheet);
  private readonly layers = inject(Layers);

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
      this.bus.subscribe('open-creator', () => void this.layers.open('creator',
        () => import('../placeholder/placeholder.panel').then(m => m.PlaceholderPanelComponent),
        { flag: 'bottomContent', closeTopic: 'bottomContent:close' })),
      () => this.sheet.close(),
    );
    return () => subscriptions.end();
  }
}
