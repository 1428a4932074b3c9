import { computed, DestroyRef, effect, ElementRef, EnvironmentInjector, inject, type Signal, signal, untracked } from '@angular/core';
import { AppWindow } from '../../platform/app-window';
import { StatusBar } from '../../platform/status-bar';
import { Opened } from './opened';

/** Whether this component can be seen: its page is shown, nothing has opened over it, and the app is in front. */
export function inSight(): Signal<boolean> {
  const { nativeElement: element } = inject<ElementRef<HTMLElement>>(ElementRef);
  const { top } = inject(Opened);
  const window = inject(AppWindow);
  const under = signal(untracked(top));
  // Opened anew, what lay under its panel lies over it.
  effect(() => top()?.contains(element) && under.set(undefined));
  const isInFront = signal(!window.isInBackground());
  const isShown = signal(true);
  // A page that isn't shown takes no room.
  const size = new ResizeObserver(() => isShown.set(element.offsetWidth > 0));
  size.observe(element);
  const ends = [window.onEnterBackground(() => isInFront.set(false)), window.onLeaveBackground(() => isInFront.set(true))];
  inject(DestroyRef).onDestroy(() => {
    size.disconnect();
    for (const end of ends) end();
  });
  return computed(() => {
    const panel = top();
    return isInFront() && isShown() && (!panel || panel === under() || panel.contains(element));
  });
}

/** The status bar's text is light while this component can be seen and shows something dark at its top. */
export function darkenStatusBar(isDark: () => boolean = () => true): void {
  const [isInSight, statusBar] = [inSight(), inject(StatusBar)];
  // An effect of the component's own would rest while its tab is hidden.
  const darkening = effect(onCleanup => {
    if (isInSight() && isDark()) onCleanup(statusBar.darken());
  }, { injector: inject(EnvironmentInjector), manualCleanup: true });
  inject(DestroyRef).onDestroy(() => darkening.destroy());
}
