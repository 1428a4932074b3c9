import { Component, computed, inject, input } from '@angular/core';
import { GlobalVar } from '../../core/users/global-var';

/** The logo with the name beside it, readable on the page's colour. */
@Component({
  selector: 'wide-logo',
  template: `<img [src]="source()" [width]="width()" [height]="width() * 0.283" [alt]="alt()" />`,
  styles: `
    :host,
    img {
      display: block;
    }
  `,
})
export class WideLogoComponent {
  private readonly globalVar = inject(GlobalVar);
  /** px */
  readonly width = input(92);
  readonly alt = input('Drovo');
  protected readonly source = computed(() => this.globalVar.isDarkMode ? 'assets/brand/logo-wide-white.svg' : 'assets/brand/logo-wide.svg');
}
