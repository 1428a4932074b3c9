import type { Routes } from '@angular/router';

/** Every page of the app by its path. Pages load when they open. */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'init' },
  { path: 'init', loadComponent: () => import('./init/init.page').then(m => m.InitPage) },
];
