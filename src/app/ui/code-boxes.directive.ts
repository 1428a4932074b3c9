import { Directive, ElementRef, inject, input } from '@angular/core';

/**
 * What the boxes of a code are called by a screen reader, each with its place. Ionic's own names are English. A code reads from
 * left to right in every language.
 */
@Directive({ selector: 'ion-input-otp[caption]', host: { 'dir': 'ltr', '[attr.aria-label]': 'caption()' } })
export class CodeBoxesDirective {
  readonly caption = input.required<string>();

  constructor() {
    const { nativeElement: element } = inject<ElementRef<HTMLElement>>(ElementRef);
    // The boxes are drawn later than the element.
    new MutationObserver(() =>
      element.querySelectorAll('input').forEach((box, index, { length }) => box.setAttribute('aria-label', `${this.caption()} ${index + 1} / ${length}`)),
    ).observe(element, { childList: true, subtree: true });
  }
}
