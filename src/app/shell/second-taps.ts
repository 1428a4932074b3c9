/** Two taps that are no further apart are one double tap. */
const APART_MS = 350;
const APART_PX = 24;

/**
 * What comes or goes as one, also within a page. The next chip moves up to where one was. What stays, but means something else
 * after a tap, counts its steps.
 */
const PANEL = '.ion-page, .layer, ion-modal, ion-popover, dialog, card-strip, #beADrovanteWindow, .chips > button, call-control, [data-step]';

/**
 * Who taps twice means what lay there at the first tap. The second one counts only on the same page and panel: else it says
 * yes to a question that has just opened, or hits what lies under a panel that has just closed.
 */
export function passOverSecondTaps(): void {
  let last: { timeStamp: number; clientX: number; clientY: number; panel: HTMLElement | null; step?: string } | undefined;
  addEventListener('click', click => {
    const { detail, timeStamp, clientX, clientY, target } = click;
    // By keyboard, or by the app itself.
    if (!detail) return;
    const panel = (target as Element).closest<HTMLElement>(PANEL);
    const step = panel?.dataset['step'];
    const isSecond = last && timeStamp - last.timeStamp < APART_MS && Math.hypot(clientX - last.clientX, clientY - last.clientY) < APART_PX;
    if (!isSecond || (panel === last!.panel && step === last!.step)) {
      last = { timeStamp, clientX, clientY, panel, step };
      return;
    }
    click.stopImmediatePropagation();
    click.preventDefault();
  }, { capture: true });
}
