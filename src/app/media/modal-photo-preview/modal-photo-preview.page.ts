import { Component, computed, inject, input } from '@angular/core';
import { Panel } from '../../core/panels/panel';
import { localFile } from '../../platform/local-file';
import { MediaChoiceComponent } from '../media-choice/media-choice.component';

/** A picked photo over the whole screen, to be taken or not. */
@Component({
  selector: 'modal-photo-preview',
  imports: [MediaChoiceComponent],
  template: `
    <media-choice yes="Wybierz" (answered)="panel.close($event)">
      <img [src]="photoUrl()" alt="" />
    </media-choice>
  `,
  styles: `
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
  `,
})
export class ModalPhotoPreviewPage {
  readonly url = input.required<string>();
  protected readonly photoUrl = computed(() => localFile(this.url()));
  protected readonly panel = inject(Panel<boolean>);
}
