import { afterRenderEffect, Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';

/** The frame of a panel that `Layers` opens at the lower edge. A tap beside it or on its cross does what Back does. */
@Component({
  selector: 'app-sheet',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="veil" tabindex="-1" [attr.aria-label]="'zamknij' | translate" (click)="panel.dismiss()"></button>
    <section #section role="dialog" aria-modal="true" data-toasts-top [attr.aria-label]="title() || ('opcje' | translate)">
      @if (title(); as text) {
        <header>
          <h1>{{ text }}</h1>
          <button type="button" class="icon-button" [attr.aria-label]="'zamknij' | translate" (click)="panel.dismiss()">
            <ion-icon [icon]="icon" aria-hidden="true" />
          </button>
        </header>
      }
      <ng-content />
    </section>
  `,
  styleUrl: './sheet.component.css',
})
export class SheetComponent {
  protected readonly panel = inject(Panel);
  /** Ready to show. Actions alone need none. */
  readonly title = input('');
  protected readonly icon = closeOutline;
  private readonly section = viewChild.required<ElementRef<HTMLElement>>('section');

  constructor() {
    // Another title stands over other contents, to be read from their beginning.
    afterRenderEffect(() => {
      this.title();
      this.section().nativeElement.scrollTop = 0;
    });
  }
}
