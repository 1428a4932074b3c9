import { inject } from '@angular/core';
import { type CanActivateFn, type CanDeactivateFn, Router, type Routes } from '@angular/router';
import type { PaidConnection } from '../calls/shared/paid-connection/paid-connection';
import { ALONE, CONNECTION_PAGES, Pages } from '../core/pages/pages';
import { Panel } from '../core/panels/panel';
import { FirstPage } from './init/first-page.service';
import { loadTabs, PAGES } from './pages';

/** A page that the browser opens by its address waits until it is known who is signed in. */
const started: CanActivateFn = (_route, { url }) =>
  inject(FirstPage).decided || inject(Router).createUrlTree(['init'], { queryParams: { to: url } });

/** Leads on at once, unless the init page has something to say. */
const begin: CanActivateFn = async ({ queryParamMap }) => {
  const router = inject(Router);
  const address = await inject(FirstPage).choose(queryParamMap.get('to'));
  return address === null || router.parseUrl(address);
};

/** What was tapped just before a call or a job began would end it. */
const isOver: CanDeactivateFn<{ connection: PaidConnection }> = ({ connection }, _route, _state, { url }) =>
  connection.isOver || ALONE.includes(url.split(/[/?#]/)[1]!);

/** A page is closed as a panel is, and leads back then. Some are opened as either. */
const asPanel = {
  provide: Panel,
  useFactory: () => {
    const opened = inject(Pages);
    return new Panel(async () => await opened.back() || opened.openTab());
  },
};

const pages: Routes = Object.entries(PAGES).map(([path, loadComponent]) =>
  ({
    path, loadComponent, data: { path }, providers: [asPanel],
    canActivate: [path === 'init' ? begin : started],
    canDeactivate: CONNECTION_PAGES.includes(path) ? [isOver] : [],
  }));

/** The tab pages by their path under "tabs", in the order of the tab bar. */
const tabs: Routes = ([
  ['start', 'start'],
  ['search', 'modal-search'],
  ['all-notifications', 'all-notifications'],
  ['maps', 'maps'],
  ['my-account', 'my-account'],
  ['my-account-drovante', 'my-account-drovante'],
  ['my-profile', 'my-profile'],
] as const).map(([path, page]) => ({ path, loadComponent: PAGES[page], data: { path: page }, providers: [asPanel] }));

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'init' },
  ...pages,
  {
    path: 'start-tabs',
    canActivate: [started],
    children: [
      {
        path: 'tabs',
        loadComponent: loadTabs,
        children: [...tabs, { path: '', pathMatch: 'full', redirectTo: 'start' }],
      },
      { path: '', pathMatch: 'full', redirectTo: 'tabs/start' },
    ],
  },
  { path: '**', redirectTo: 'init' },
];
