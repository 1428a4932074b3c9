/** Runs the step once the next frame is on the screen, so that what it does delays nothing that somebody waits for. */
export function afterPaint(step: () => void): void {
  // Nothing is painted while the page is hidden.
  const timer = setTimeout(run, 200);
  requestAnimationFrame(() => setTimeout(run));
  let hasRun = false;
  function run(): void {
    if (hasRun) return;
    hasRun = true;
    clearTimeout(timer);
    step();
  }
}
