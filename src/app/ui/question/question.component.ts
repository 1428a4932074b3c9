import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { Panel } from '../../core/panels/panel';
import { Toasts } from '../toasts';

/** The content of a small modal that asks something: the question, the blue way ahead, and the quiet way back. */
@Component({
  selector: 'app-question',
  imports: [IonButton],
  template: `
    <div class="text" role="heading" aria-level="1"><ng-content /></div>
    <ion-button class="main-action" expand="block" [disabled]="busy()" (click)="agree()">{{ yes() }}</ion-button>
    @if (no(); as text) {
      <ion-button fill="clear" expand="block" [disabled]="busy()" (click)="panel.close(false)">{{ text }}</ion-button>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 26px 20px 10px;
      text-align: center;
    }
    .text {
      margin-bottom: 20px;
      font-size: 17px;
      line-height: 1.45;
      overflow-wrap: anywhere;
    }
    ion-button[fill='clear'] {
      --color: var(--drovo-text);
    }
  `,
})
export class QuestionComponent {
  protected readonly panel = inject(Panel<boolean>);
  private readonly toasts = inject(Toasts);
  readonly yes = input.required<string>();
  readonly no = input('');
  /** What a yes leads to. The question stays until it is done, and when it fails. */
  readonly run = input<() => unknown>();
  protected readonly busy = signal(false);

  constructor() {
    this.panel.mayClose = () => !this.busy();
  }

  protected async agree(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    try {
      await this.run()?.();
      this.panel.close(true);
    } catch (error) {
      this.busy.set(false);
      await this.toasts.failure(error);
    }
  }
}
