import { afterRenderEffect, Component, ElementRef, inject, input, output } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** How near, in pixels, the end must be for the next page to be asked for. */
const NEAR = '150px';

/** Stands under a list that goes on, and says when it comes into sight. */
@Component({
  selector: 'app-list-end',
  imports: [IonSpinner],
  template: '<ion-spinner name="crescent" />',
  styles: `
    :host {
      display: grid;
      place-items: center;
      padding: 20px;
    }
  `,
})
export class ListEndComponent {
  /** What has been loaded: after every change it looks again, since a short page doesn't move it out of sight. */
  readonly page = input.required<number>();
  readonly reached = output();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(onCleanup => {
      this.page();
      const watch = new IntersectionObserver(([entry]) => entry!.isIntersecting && this.reached.emit(), { rootMargin: NEAR });
      watch.observe(host);
      onCleanup(() => watch.disconnect());
    });
  }
}
