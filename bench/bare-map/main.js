// The least that a map of people can be: what the app's is compared with. The address names the token, "#token".
async function askForPeople() {
  // The corners span all longitudes and the latitudes from 85 to -85, about what a web map in
  // Mercator projection can show, so everybody on the map is asked for at once.
  const response = await fetch(`${window.drovoEnvironment.apiServerURL}/api/user/find/location/map`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${location.hash.slice(1)}` },
    body: JSON.stringify({ lat0: 85, lng0: 180, lat1: -85, lng1: -180, ids: [] }),
  });
  const { users } = await response.json();
  // GeoJSON puts longitude first, the other way round from the usual order in speech.
  const features = users.map(({ longitude, latitude }) => ({ type: 'Feature', geometry: { type: 'Point', coordinates: [longitude, latitude] } }));
  return { type: 'FeatureCollection', features };
}

document.querySelector('button').onclick = async () => {
  // The library is loaded on the click and not with the page, at the same time as the people are
  // fetched, so the slower of the two sets the wait.
  const [{ Map, setWorkerUrl }, people] = await Promise.all([import('./maplibre-gl.mjs'), askForPeople()]);
  setWorkerUrl(new URL('maplibre-gl-worker.mjs', location.href).href);
  // Only clusters carry point_count, so this and its negation split one source into groups and
  // single people.
  const isGroup = ['has', 'point_count'];
  const map = new Map({
    container: 'map',
    center: [19, 52],
    zoom: 5,
    attributionControl: false,
    fadeDuration: 0,
    style: {
      version: 8,
      sources: {
        countries: { type: 'geojson', data: 'countries.json' },
        people: { type: 'geojson', data: people, cluster: true, clusterRadius: 40 },
      },
      layers: [
        { id: 'countries', type: 'fill', source: 'countries', paint: { 'fill-color': '#eeedef' } },
        { id: 'groups', type: 'circle', source: 'people', filter: isGroup, paint: { 'circle-radius': 25, 'circle-color': '#007fc6' } },
        { id: 'people', type: 'circle', source: 'people', filter: ['!', isGroup], paint: { 'circle-radius': 10, 'circle-color': '#319b39' } },
        {
          id: 'sizes',
          type: 'symbol',
          source: 'people',
          filter: isGroup,
          layout: { 'text-field': ['get', 'point_count'], 'text-font': ['sans-serif'], 'text-size': 10, 'text-allow-overlap': true },
        },
      ],
    },
  });
  // The map is idle once its tiles are loaded and drawn and nothing moves any more. The output
  // element then marks in the page that it is done; once keeps later idle moments from adding
  // more.
  map.once('idle', () => document.body.append(document.createElement('output')));
};
