import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** Its children stand side by side, and one swipes between them. */
@Directive({ selector: '[slides]', exportAs: 'slides', host: { class: 'slides' } })
export class SlidesDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The index of the one in sight. */
  readonly shown = signal(0);

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const seen = new IntersectionObserver(entries => {
        const shown = entries.find(({ intersectionRatio }) => intersectionRatio > 0.5);
        if (shown) this.shown.set([...this.element.children].indexOf(shown.target));
      }, { root: this.element, threshold: [0.51] });
      for (const slide of this.element.children) seen.observe(slide);
      destroyed.onDestroy(() => seen.disconnect());
    });
  }

  show(index: number, behavior: ScrollBehavior = 'smooth'): void {
    this.element.children[index]!.scrollIntoView({ behavior, block: 'nearest', inline: 'start' });
    if (behavior === 'instant') this.shown.set(index);
  }
}
