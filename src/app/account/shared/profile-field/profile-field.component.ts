import { booleanAttribute, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { chevronForward } from 'ionicons/icons';

/** A row with one part of the own profile, and the way to its editor. All texts are ready to show. */
@Component({
  selector: 'button[profileField]',
  imports: [IonIcon],
  template: `
    <span class="text">
      <span class="title">{{ profileField() }}@if (required()) { * }</span>
      @if (hint(); as text) {
        <span class="hint soft">{{ text }}</span>
      }
      @if (items().length) {
        <span class="items">
          @for (item of items(); track $index) {
            <span>{{ item }}</span>
          }
        </span>
      } @else if (value(); as text) {
        <bdi>{{ text }}</bdi>
      } @else {
        <span class="soft">{{ empty() }}</span>
      }
    </span>
    <ion-icon [icon]="icon" aria-hidden="true" flip-rtl />
  `,
  host: { type: 'button', class: 'list-row' },
  styles: `
    .title {
      color: var(--drovo-text-soft);
      font-size: 14px;
      font-weight: 600;
      text-transform: uppercase;
    }
    .hint {
      font-size: 14px;
    }
    bdi {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
    :host(.short) bdi {
      display: -webkit-box;
      overflow: hidden;
      -webkit-box-orient: vertical;
      -webkit-line-clamp: 3;
    }
    .items {
      display: flex;
      flex-wrap: wrap;
      gap: 4px 16px;
    }
    .items > span::before {
      content: '';
      display: inline-block;
      width: 6px;
      height: 6px;
      margin-inline-end: 6px;
      border-radius: 50%;
      background: var(--drovo-blue);
      vertical-align: middle;
    }
  `,
})
export class ProfileFieldComponent {
  /** The title. */
  readonly profileField = input.required<string>();
  readonly value = input<string | null>();
  /** In place of the value. */
  readonly items = input<readonly string[]>([]);
  /** What stands there without either. */
  readonly empty = input.required<string>();
  readonly hint = input('');
  readonly required = input(false, { transform: booleanAttribute });
  protected readonly icon = chevronForward;
}
