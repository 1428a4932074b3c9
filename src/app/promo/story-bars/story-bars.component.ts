/*
 * Draws a row of bars from a count, an index and a progress: those before the current one are
 * full, those after it empty, and the current one is filled as far as the progress says. barWidth
 * decides which bars exist and how narrow each may get, and the flex row shares out the rest.
 */
import { Component, computed, input } from '@angular/core';
import { barWidth } from './bar-width';

/** How far somebody's stories have been shown: a bar for each. */
@Component({
  selector: 'story-bars',
  template: `
    @for (bar of bars(); track bar.index) {
      <i [class.current]="bar.index === index()" [style.min-width.px]="bar.width">
        <b [style.width.%]="bar.index < index() ? 100 : bar.index > index() ? 0 : progress() * 100"></b>
      </i>
    }
  `,
  host: { 'aria-hidden': 'true' },
  styles: `
    :host {
      display: flex;
      gap: 2px;
    }
    i {
      flex: 1;
      height: 3px;
      border-radius: 2px;
      overflow: hidden;
      background: var(--drovo-media-control);
    }
    .current {
      background: color-mix(in srgb, var(--drovo-on-media) 40%, transparent);
    }
    b {
      display: block;
      height: 100%;
      background: var(--drovo-on-media);
    }
    /* It is told every 100 ms how far the story is. */
    .current b {
      transition: width 100ms linear;
    }
  `,
})
export class StoryBarsComponent {
  readonly count = input.required<number>();
  readonly index = input.required<number>();
  /** Of the current one, from 0 to 1. */
  readonly progress = input(0);

  /**
   * A bar keeps its index in the whole row, since the first ones may be filtered out: with 25
   * stories and number 16 current, the first bar drawn is 6. Progress isn't read here, so its
   * ticks don't build the list anew.
   */
  protected readonly bars = computed(() => Array.from({ length: this.count() }, (_, index) => ({ index, width: barWidth(index, this.index(), this.count()) }))
    .filter(({ width }) => width !== null));
}
