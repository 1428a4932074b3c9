import { CONNECTION_PAGES } from '../../core/pages/pages';

/** The page of a call or a job: nothing takes anybody out of it, and nothing else begins meanwhile. */
export const isConnectionPage = (address: string): boolean => CONNECTION_PAGES.includes(address.split(/[/?#]/)[1]!);
