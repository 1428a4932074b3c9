import { ApplicationRef, createComponent, inject, inputBinding, outputBinding, Service, type Type } from '@angular/core';
import type { End } from '../listeners';

/**
 * Opens a component over the whole app, as a phone opens a screen of its own: in the browser's top layer, above
 * every modal, closed by Escape or a phone's back gesture. The component says with `closed` what it ends with.
 */
@Service()
export class Screens {
  private readonly app = inject(ApplicationRef);
  /** What is open, with what ends it. */
  private readonly opened = new Map<HTMLDialogElement, () => void>();
  private readonly aside = new Set<HTMLDialogElement>();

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
            this.close(dialog);
          }),
        ],
      });
      this.opened.set(dialog, () => {
        this.opened.delete(dialog);
        screen.destroy();
        dialog.remove();
        resolve(result);
      });
      dialog.addEventListener('close', () => this.aside.has(dialog) || dialog.open || this.opened.get(dialog)?.());
      // Escape closes this screen, not also the modal under it.
      dialog.addEventListener('keydown', event => event.stopPropagation());
      document.body.append(dialog);
      this.app.attachView(screen.hostView);
      show(dialog);
    });
  }

  /** Whatever was filmed or scanned there goes with the page. */
  areOpen(): boolean {
    return !!this.opened.size;
  }

  /** Nothing can be drawn over them: for a call they make way, and come back when this ends. */
  stepAside(): End {
    const waiting = [...this.opened.keys()].filter(dialog => !this.aside.has(dialog));
    for (const dialog of waiting) {
      this.aside.add(dialog);
      dialog.close();
      dialog.style.display = 'none';
    }
    return () => {
      for (const dialog of waiting) if (this.aside.delete(dialog)) show(dialog);
    };
  }

  /** A payment that is on its way stays until it is over. */
  closeAll(): void {
    for (const dialog of this.opened.keys()) {
      if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) this.close(dialog);
    }
  }

  private close(dialog: HTMLDialogElement): void {
    if (this.aside.delete(dialog)) this.opened.get(dialog)?.();
    else dialog.close();
  }
}

function show(dialog: HTMLDialogElement): void {
  dialog.style.display = '';
  dialog.showModal();
  // Else the first button has the focus and its ring.
  dialog.tabIndex = -1;
  dialog.focus();
}
