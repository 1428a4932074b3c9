import { afterRenderEffect, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';

/** `(near)` tells that the element comes near the screen, without a look at every step of the scrolling. */
@Directive({ selector: '[near]' })
export class NearDirective {
  /** In px, beyond the scrolling area's edge. */
  readonly margin = input(400);
  /** Asked again whenever this changes: what has been added may not have pushed the element away. */
  readonly after = input<unknown>();
  readonly near = output();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let watch: IntersectionObserver | undefined;
    inject(DestroyRef).onDestroy(() => watch?.disconnect());
    afterRenderEffect(() => {
      this.after();
      watch?.disconnect();
      watch = new IntersectionObserver(entries => {
        if (entries.some(entry => entry.isIntersecting)) this.near.emit();
      }, { root: scrollingParent(element), rootMargin: `${this.margin()}px 0px` });
      watch.observe(element);
    });
  }
}

/** A margin counts only around the observer's own root, not around an area that scrolls inside of it. */
function scrollingParent(element: HTMLElement): HTMLElement | null {
  let parent = above(element);
  while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflowY)) parent = above(parent);
  return parent;
}

/** As drawn: what stands in a component's slot lies inside of the component. */
const above = (element: HTMLElement): HTMLElement | null =>
  element.assignedSlot ?? element.parentElement ?? ((element.getRootNode() as ShadowRoot).host as HTMLElement | undefined) ?? null;
