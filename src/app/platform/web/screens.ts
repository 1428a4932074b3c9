import { ApplicationRef, createComponent, inject, inputBinding, outputBinding, Service, type Type } from '@angular/core';

/**
 * Opens a component over the whole app, as a phone opens a screen of its own: in the browser's top layer, above
 * every modal, closed by Escape or a phone's back gesture. The component says with `closed` what it ends with.
 */
@Service()
export class Screens {
  private readonly app = inject(ApplicationRef);

  /** Null when the person closed it without a result. */
  open<Result>(component: Type<unknown>, inputs: Record<string, unknown> = {}): Promise<Result | null> {
    return new Promise(resolve => {
      const dialog = document.createElement('dialog');
      let result: Result | null = null;
      const screen = createComponent(component, {
        environmentInjector: this.app.injector,
        hostElement: dialog,
        bindings: [
          ...Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value)),
          outputBinding<Result | null>('closed', answer => {
            result = answer;
            dialog.close();
          }),
        ],
      });
      dialog.addEventListener('close', () => {
        screen.destroy();
        dialog.remove();
        resolve(result);
      });
      // Escape closes this screen, not also the modal under it.
      dialog.addEventListener('keydown', event => event.stopPropagation());
      document.body.append(dialog);
      this.app.attachView(screen.hostView);
      dialog.showModal();
      // Else the first button has the focus and its ring.
      dialog.tabIndex = -1;
      dialog.focus();
    });
  }
}
