import { inject } from '@angular/core';
import { type CanActivateFn, Router, type Routes } from '@angular/router';
import { PAGES } from './pages';
import { StartUp } from './start-up.service';

/** A page that the browser opens by its address waits until the init page knows who is signed in. */
const started: CanActivateFn = (_route, { url }) =>
  inject(StartUp).decided || inject(Router).createUrlTree(['init'], { queryParams: { to: url } });

const pages: Routes = Object.entries(PAGES).map(([path, loadComponent]) =>
  ({ path, loadComponent, data: { path }, canActivate: path === 'init' ? [] : [started] }));

/** The tab pages by their path under "tabs", in the order of the tab bar. */
const tabs: Routes = ([
  ['start', 'start'],
  ['search', 'modal-search'],
  ['all-notifications', 'all-notifications'],
  ['maps', 'maps'],
  ['my-account', 'my-account'],
  ['my-account-drovante', 'my-account-drovante'],
  ['my-profile', 'my-profile'],
] as const).map(([path, page]) => ({ path, loadComponent: PAGES[page], data: { path: page } }));

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'init' },
  ...pages,
  {
    path: 'start-tabs',
    canActivate: [started],
    children: [
      {
        path: 'tabs',
        loadComponent: () => import('./start-tabs/start-tabs.page').then(m => m.StartTabsPage),
        children: [...tabs, { path: '', pathMatch: 'full', redirectTo: 'start' }],
      },
      { path: '', pathMatch: 'full', redirectTo: 'tabs/start' },
    ],
  },
];
