/*
 * Has the PIN form take the PIN once, without a repetition, and lets the backend check it; the
 * request leaves out the other fields of the entry.
 */
import { Component, inject } from '@angular/core';
import { type PinEntry, PinFormComponent } from '../pin-form/pin-form.component';
import { ApiPin } from '../shared/api-pin';

/** Asks for the PIN. */
@Component({
  selector: 'page-modal-pin',
  imports: [PinFormComponent],
  template: '<pin-form heading="podajPin" button="zatwierdz" [isNew]="false" [send]="send" />',
})
export class ModalPinPage {
  private readonly api = inject(ApiPin);
  protected readonly send = ({ pin }: PinEntry) => this.api.check(pin);
}
