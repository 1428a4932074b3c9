/*
 * Has the PIN form take a new PIN with its repetition and sends both to be registered, with the
 * form's default button and no password.
 */
import { Component, inject } from '@angular/core';
import { type PinEntry, PinFormComponent } from '../pin-form/pin-form.component';
import { ApiPin } from '../shared/api-pin';

/** Takes the first PIN. */
@Component({
  selector: 'page-modal-register-pin',
  imports: [PinFormComponent],
  template: '<pin-form heading="ustawPin" [send]="send" />',
})
export class ModalRegisterPinPage {
  private readonly api = inject(ApiPin);
  protected readonly send = ({ pin, replayPin }: PinEntry) => this.api.register(pin, replayPin);
}
