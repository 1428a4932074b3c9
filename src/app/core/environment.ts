export * from '../platform/environment';
