/*
 * Gives the shared PIN form a request that changes the PIN, with the password field turned on. The
 * form calls send only after its own checks have passed.
 */
import { Component, inject } from '@angular/core';
import { type PinEntry, PinFormComponent } from '../pin-form/pin-form.component';
import { ApiPin } from '../shared/api-pin';

/** Takes another PIN from whoever knows the password. */
@Component({
  selector: 'page-modal-change-pin',
  imports: [PinFormComponent],
  template: '<pin-form heading="zmienPin" [needsPassword]="true" [send]="send" />',
})
export class ModalChangePinPage {
  private readonly api = inject(ApiPin);
  protected readonly send = ({ password, pin, replayPin }: PinEntry) => this.api.change(password, pin, replayPin);
}
