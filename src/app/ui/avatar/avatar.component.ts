/*
 * Draws a picture or an initial in a circle, with an optional check mark, ring and coloured frame.
 * The inputs flow through computed values into the template and the host's classes, while the size
 * reaches the styles as the variable `--size`. The one state that changes from inside is `source`,
 * which a failed image sets to null.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { type Present, presenceFrame } from '../../core/users/presence';

/** A person's round picture; without one, or when it can't be loaded, their initial. */
@Component({
  selector: 'app-avatar',
  template: `
    @if (source(); as address) {
      <img [src]="address" [alt]="name()" loading="lazy" (error)="source.set(null)" />
    } @else {
      <span aria-hidden="true">{{ initial() }}</span>
    }
    @if (verified()) {
      <svg viewBox="0 0 24 24" aria-hidden="true"><path d="M7 12.5l3.5 3.5 6.5-7.5" /></svg>
    }
  `,
  host: { '[style.--size.px]': 'size()', '[class.ringed]': 'ringed()', '[class.framed]': 'presence()', '[class]': 'frame()' },
  styles: `
    :host {
      position: relative;
      display: inline-grid;
      flex: none;
      place-items: center;
      width: var(--size);
      height: var(--size);
      border-radius: 50%;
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
    /* Whether they are there. */
    :host(.framed) {
      border: 2px solid var(--drovo-surface);
      box-shadow: 0 0 0 3px var(--frame);
    }
    :host(.free) {
      --frame: var(--drovo-active);
    }
    :host(.taken) {
      --frame: var(--drovo-busy);
    }
    :host(.offline) {
      --frame: var(--drovo-text);
    }
    img {
      width: 100%;
      height: 100%;
      border-radius: 50%;
      object-fit: cover;
    }
    svg {
      position: absolute;
      inset-block-end: -2px;
      inset-inline-end: -2px;
      width: max(18px, calc(var(--size) * 0.32));
      border: 2px solid var(--drovo-surface);
      border-radius: 50%;
      background: var(--drovo-yes);
      fill: none;
      stroke: var(--drovo-on-media);
      stroke-width: 2.5;
      stroke-linecap: round;
      stroke-linejoin: round;
    }
  `,
})
export class AvatarComponent {
  readonly picture = input<string | null | undefined>(null);
  readonly name = input('');
  /**
   * In CSS pixels. The initial and the check mark scale with it: at 44 the letter is 18.48px and
   * the mark stays at its minimum of 18px, since 44 * 0.32 is just 14.08; at 100 the mark is 32px.
   */
  readonly size = input(44);
  readonly ringed = input(false);
  readonly verified = input(false);
  /** Draws a frame in its colour. */
  readonly presence = input<Present>();
  /**
   * Without a presence this is undefined and adds no class. Otherwise `presenceFrame` names the
   * class that sets `--frame`, the colour of the shadow around the circle.
   */
  protected readonly frame = computed(() => this.presence() && presenceFrame(this.presence()!));
  /**
   * Writable, yet tied to the input: after an error it stays null until `picture` changes, and
   * then the new address gets its own try. An empty address also leads to the initial, as the
   * template tests for a truthy value.
   */
  protected readonly source = linkedSignal(() => this.picture() ?? null);
  /**
   * An empty name gives an empty circle, not an error.
   */
  protected readonly initial = computed(() => this.name().charAt(0).toUpperCase());
}
