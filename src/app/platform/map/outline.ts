import type { MultiPolygon, Polygon, Position } from 'geojson';
import type { StyleSpecification } from 'maplibre-gl';
import { feature } from 'topojson-client';
import world from 'world-atlas/countries-110m.json';

interface ColourRule {
  /** "administrative.country"; every feature when absent. */
  featureType?: string;
  /** "labels.text.fill"; every element when absent. */
  elementType?: string;
  stylers: { color?: string }[];
}

/** The general rules come first. */
export interface Colours {
  content: ColourRule[];
}

const countries = feature(world, world.objects.countries);
for (const { geometry } of countries.features) {
  const { coordinates } = geometry as Polygon | MultiPolygon;
  for (const ring of coordinates.flat(geometry.type === 'Polygon' ? 0 : 1) as Position[][]) joinAtDateLine(ring);
}
const EARTH: Polygon = { type: 'Polygon', coordinates: [[[-180, -85], [180, -85], [180, 85], [-180, 85], [-180, -85]]] };

/** So close, the coasts are too rough to be true: there is plain ground, and then a grid, so that one sees somebody move. */
const [GROUND_ZOOM, STREETS_ZOOM] = [9, 12];

/** The world without a map service. `towns` is the address of their names, once there is time for them. */
export function outline({ content }: Colours, towns?: string): StyleSpecification {
  const colour = (featureType: string, elementType: string): string =>
    content.findLast(rule => covers(rule.featureType, featureType) && covers(rule.elementType, elementType) && colourOf(rule))?.stylers
      .find(({ color }) => color)?.color ?? 'transparent';
  const land = colour('landscape.natural.landcover', 'geometry.fill');
  return {
    version: 8,
    sources: {
      countries: { type: 'geojson', data: countries },
      earth: { type: 'geojson', data: EARTH },
      towns: { type: 'geojson', data: towns ?? { type: 'FeatureCollection', features: [] } },
    },
    layers: [
      { id: 'water', type: 'background', paint: { 'background-color': colour('water', 'geometry.fill') } },
      { id: 'land', type: 'fill', source: 'countries', paint: { 'fill-color': land } },
      { id: 'borders', type: 'line', source: 'countries', paint: { 'line-color': colour('administrative.country', 'geometry.stroke'), 'line-width': 0.7 } },
      {
        id: 'ground', type: 'fill', source: 'earth', minzoom: GROUND_ZOOM,
        paint: { 'fill-color': land, 'fill-opacity': ['interpolate', ['linear'], ['zoom'], GROUND_ZOOM, 0, GROUND_ZOOM + 1, 1] },
      },
      { id: 'streets', type: 'fill', source: 'earth', minzoom: STREETS_ZOOM, paint: { 'fill-pattern': `streets ${colour('road.local', 'geometry.fill')}` } },
      {
        id: 'towns', type: 'symbol', source: 'towns',
        // Below the pins of those who live there.
        layout: {
          'text-field': ['get', 'name'], 'text-font': ['sans-serif'], 'text-size': 12, 'text-anchor': 'top', 'text-offset': [0, 0.9],
          'symbol-sort-key': ['-', ['get', 'inhabitants']],
        },
        // Those at the coast stand over water.
        paint: { 'text-color': colour('administrative.locality', 'labels.text.fill'), 'text-halo-color': land, 'text-halo-width': 1.5 },
      },
    ],
  };
}

/** Of a country on both sides, the border would lead back around the earth. The Antarctic does go around it. */
function joinAtDateLine(ring: Position[]): void {
  const crossings = ring.filter(([longitude], index) => index && Math.abs(longitude! - ring[index - 1]![0]!) > 180);
  if (crossings.length === 2) for (const point of ring) if (point[0]! < 0) point[0]! += 360;
}

const colourOf = ({ stylers }: ColourRule): boolean => stylers.some(({ color }) => color);

/** "road" stands for "road.local", too. */
const covers = (wider: string | undefined, name: string): boolean => !wider || `${name}.`.startsWith(`${wider}.`);
