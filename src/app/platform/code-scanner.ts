import { inject, Service } from '@angular/core';
import { Screens } from './web/screens';

/** Reads with the camera the code behind which somebody is found. */
@Service()
export class CodeScanner {
  private readonly screens = inject(Screens);

  /** Undefined when it was closed. */
  async scan(): Promise<string | undefined> {
    const { ScannerScreenComponent } = await import('./web/scanner-screen/scanner-screen.component');
    return await this.screens.open<string>(ScannerScreenComponent) ?? undefined;
  }
}
