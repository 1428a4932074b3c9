export * from '../platform/listeners';
