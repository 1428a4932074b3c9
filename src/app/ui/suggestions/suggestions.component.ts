import { Component, ElementRef, inject, input, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular';

/** Lists suggestions under the field that is its content, while somebody is in there. */
@Component({
  selector: 'app-suggestions',
  imports: [IonIcon],
  template: `
    <ng-content />
    @if (isOpen() && texts().length) {
      <!-- The field keeps the keyboard: else the list would go before the tap arrives. -->
      <ul class="card" (mousedown)="$event.preventDefault()">
        @for (text of texts(); track text) {
          <li>
            <button type="button" (click)="pick($index)">
              <bdi>{{ text }}</bdi>
              @if (icon(); as sign) {
                <ion-icon [icon]="sign" aria-hidden="true" />
              }
            </button>
          </li>
        }
      </ul>
    }
  `,
  host: { '(focusin)': 'isOpen.set(true)', '(focusout)': 'leave($event)' },
  styles: `
    :host {
      position: relative;
      display: block;
    }
    ul {
      position: absolute;
      inset-block-start: calc(100% + 4px);
      inset-inline-start: 0;
      z-index: 1;
      width: max-content;
      min-width: 100%;
      max-width: calc(100vw - 32px);
      max-height: 60vh;
      margin: 0;
      padding: 4px 0;
      overflow-y: auto;
      list-style: none;
    }
    li + li {
      border-top: 1px solid var(--drovo-line);
    }
    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      width: 100%;
      min-height: 48px;
      padding: 8px 16px;
      text-align: start;
      font-variant-numeric: tabular-nums;
      overflow-wrap: anywhere;
    }
    button:is(:active, :focus-visible) {
      background: var(--drovo-field);
    }
    ion-icon {
      flex: none;
      color: var(--drovo-link);
      font-size: 20px;
    }
  `,
})
export class SuggestionsComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly texts = input.required<readonly string[]>();
  /** At the end of every row. */
  readonly icon = input<string>();
  readonly picked = output<number>();
  /** Nobody is in the field or its list any more. */
  readonly left = output();
  readonly isOpen = signal(false);

  protected pick(index: number): void {
    this.picked.emit(index);
    (document.activeElement as HTMLElement | null)?.blur();
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (this.element.contains(relatedTarget as Node | null)) return;
    this.isOpen.set(false);
    this.left.emit();
  }
}
