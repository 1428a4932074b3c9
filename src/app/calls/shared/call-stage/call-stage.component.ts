import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { darkenStatusBar } from '../../../core/panels/in-sight';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { SoftPictureComponent } from '../soft-picture/soft-picture.component';

/** The other person fills the screen while a call is about to begin. Words go under their name, buttons within reach of a thumb. */
@Component({
  selector: 'call-stage',
  imports: [AvatarComponent, SoftPictureComponent, TranslatePipe],
  template: `
    @if (backdrop(); as picture) {
      <soft-picture [source]="picture" />
    }
    <header>
      <img src="assets/logo.svg" alt="" />
      <h1>{{ title() || ('zlecenie' | translate) }}</h1>
    </header>
    <div class="person" data-toasts-top>
      <div class="rings" [class.pulsing]="pulsing()" [class.joined]="joined()">
        <app-avatar [picture]="user().path_thumbnail" [name]="user().nick" [size]="148" />
      </div>
      <h2 dir="auto">{{ user().nick }}</h2>
      <ng-content />
    </div>
    <div class="buttons"><ng-content select="call-button" /></div>
  `,
  styleUrl: './call-stage.component.css',
})
export class CallStageComponent {
  readonly user = input.required<UserRecord>();
  /** Ready to show; that of a video connection when there is none. */
  readonly title = input('');
  readonly pulsing = input(false);
  /** Both have said yes. */
  readonly joined = input(false);
  protected readonly backdrop = computed(() => this.user().path_promo ?? this.user().path ?? this.user().path_thumbnail);

  constructor() {
    darkenStatusBar();
  }
}
