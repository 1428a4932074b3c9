import { inject, Service } from '@angular/core';
import { Layers } from '../../core/panels/layers';

export interface Choice<T extends string = string> {
  value: T;
  /** Key of the dictionary. */
  text: string;
  icon: string;
}

/** Lets somebody choose one of a few things on a sheet. */
@Service()
export class Choices {
  private readonly layers = inject(Layers);

  /** `title` is a key of the dictionary. Answers undefined when the sheet is closed without a choice. */
  ask<T extends string>(title: string, choices: readonly Choice<T>[]): Promise<T | undefined> {
    return this.layers.open<T>('choices', () => import('./choice-sheet.component').then(m => m.ChoiceSheetComponent),
      { inputs: { title, choices } });
  }
}
