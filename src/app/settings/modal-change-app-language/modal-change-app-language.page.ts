import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppLanguageComponent } from '../app-language/app-language.component';

@Component({
  selector: 'page-modal-change-app-language',
  imports: [AppLanguageComponent, TranslatePipe],
  template: `
    <h1>{{ 'wybierzjezyk' | translate }}</h1>
    <app-language />
  `,
  styles: `
    :host {
      display: block;
      overflow-y: auto;
      padding: 24px 16px 16px;
    }
    h1 {
      margin: 0 0 16px;
      color: var(--drovo-text-soft);
      font-size: 20px;
      text-align: center;
      text-transform: uppercase;
    }
  `,
})
export class ModalChangeAppLanguagePage {}
