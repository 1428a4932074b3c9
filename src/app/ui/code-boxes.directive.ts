import { Directive, ElementRef, inject, input, output } from '@angular/core';

/**
 * What the boxes of a code are called by a screen reader, each with its place. Ionic's own names are English. A code reads from
 * left to right in every language.
 */
@Directive({
  selector: 'ion-input-otp[caption]',
  host: { 'dir': 'ltr', '[attr.aria-label]': 'caption()', '(input)': 'moveOn($event)' },
})
export class CodeBoxesDirective {
  readonly caption = input.required<string>();
  /** The last box has got its digit. */
  readonly end = output();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    const { element } = this;
    // The boxes are drawn later than the element.
    new MutationObserver(() =>
      element.querySelectorAll('input').forEach((box, index, { length }) => box.setAttribute('aria-label', `${this.caption()} ${index + 1} / ${length}`)),
    ).observe(element, { childList: true, subtree: true });
  }

  /** Ionic stays in a box that was full before: a code could not be typed over another. */
  protected moveOn(event: Event): void {
    const { target, data } = event as InputEvent;
    if (target !== document.activeElement || !/\p{N}$/u.test(data ?? '')) return;
    const boxes = [...this.element.querySelectorAll('input')];
    const next = boxes[boxes.indexOf(target as HTMLInputElement) + 1];
    if (next) next.focus();
    else this.end.emit();
  }
}
