import { afterNextRender, booleanAttribute, Directive, ElementRef, inject, input } from '@angular/core';

/** The field, or the first one in the element, has the keyboard from the beginning. */
@Directive({ selector: '[takesFocus]' })
export class TakesFocusDirective {
  readonly takesFocus = input(true, { transform: booleanAttribute });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      if (!this.takesFocus()) return;
      const field = element.matches('input, textarea') ? element : element.querySelector<HTMLElement>('input, textarea');
      // What still slides in would be scrolled into sight.
      field?.focus({ preventScroll: true });
    });
  }
}
