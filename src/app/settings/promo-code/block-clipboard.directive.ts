import { Directive, ElementRef, inject } from '@angular/core';

/** What stands in the element is typed by hand: nothing is pasted into it, and nothing copied or cut out of it. */
@Directive({ selector: '[appBlockCopyPaste]' })
export class BlockClipboardDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const block = (event: Event): void => {
      event.preventDefault();
      event.stopPropagation();
    };
    // Before the boxes hear of it: they take pasted text themselves.
    for (const name of ['copy', 'cut', 'paste']) element.addEventListener(name, block, { capture: true });
  }
}
