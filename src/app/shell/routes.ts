import type { Routes } from '@angular/router';
import { PAGES } from './pages';

const pages: Routes = Object.entries(PAGES).map(([path, loadComponent]) => ({ path, loadComponent, data: { path } }));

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
