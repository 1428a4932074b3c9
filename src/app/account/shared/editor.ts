import { Directive, inject, input } from '@angular/core';
import { Panel } from '../../core/panels/panel';
import { Form } from '../../ui/form';
import type { Save } from './editors.service';

/** What every editor does with a value that was confirmed: saves it, and closes with it. */
@Directive()
export abstract class Editor<T> {
  protected readonly panel = inject<Panel<T>>(Panel);
  readonly save = input<Save<T>>();
  protected readonly form = new Form();

  protected confirm(value: T): Promise<void> {
    return this.form.submit(async () => {
      await this.save()?.(value);
      this.panel.close(value);
    });
  }
}
