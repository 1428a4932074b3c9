import { Component } from '@angular/core';
import { MyAccountDrovanteComponent } from './my-account-drovante.component';

/** The editor at an address of its own. */
@Component({
  selector: 'page-my-account-drovante',
  imports: [MyAccountDrovanteComponent],
  template: '<my-account-drovante />',
  // The page itself comes in.
  styles: 'my-account-drovante { transition: none }',
})
export class MyAccountDrovantePage {}
