/*
 * Types the parameters of both job pages by merging into PageParameters.
 */
import type { ClientJobParams, DrovanteJobParams } from './shared/job-params';

declare module '../core/pages/pages' {
  interface PageParameters {
    'location-client': ClientJobParams;
    'location-drovante': DrovanteJobParams;
  }
}
