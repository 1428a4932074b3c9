// What these packages don't describe themselves.

declare module 'maplibre-gl/dist/maplibre-gl-worker.mjs' {
  const program: string;
  export default program;
}

declare module 'topojson-client' {
  export function feature(topology: object, object: object): import('geojson').FeatureCollection;
}

declare module 'world-atlas/countries-110m.json' {
  const world: { objects: { countries: object } };
  export default world;
}
