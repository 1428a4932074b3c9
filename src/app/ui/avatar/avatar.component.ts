import { Component, computed, input, linkedSignal } from '@angular/core';

/** A person's round picture; without one, or when it can't be loaded, their initial. */
@Component({
  selector: 'app-avatar',
  template: `
    @if (source(); as address) {
      <img [src]="address" [alt]="name()" loading="lazy" (error)="source.set(null)" />
    } @else {
      <span aria-hidden="true">{{ initial() }}</span>
    }
  `,
  host: { '[style.--size.px]': 'size()', '[class.ringed]': 'ringed()' },
  styles: `
    :host {
      display: inline-grid;
      flex: none;
      place-items: center;
      width: var(--size);
      height: var(--size);
      border-radius: 50%;
      overflow: hidden;
      background: var(--drovo-field);
      color: var(--drovo-text-soft);
      font-size: calc(var(--size) * 0.42);
      font-weight: 600;
    }
    /* Stories that nobody here has watched yet. */
    :host(.ringed) {
      outline: 2.5px solid var(--drovo-promo);
      outline-offset: 2px;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class AvatarComponent {
  readonly picture = input<string | null | undefined>(null);
  readonly name = input('');
  readonly size = input(44);
  readonly ringed = input(false);
  protected readonly source = linkedSignal(() => this.picture() ?? null);
  protected readonly initial = computed(() => this.name().charAt(0).toUpperCase());
}
