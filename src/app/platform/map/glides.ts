import type { Coordinates } from '../geolocation';

const GLIDE_MS = 1_000;

interface Way {
  from: Coordinates;
  to: Coordinates;
  since: number;
}

/** Where things are drawn: what moves takes a second from one place to the next. */
export class Glides {
  private readonly ways = new Map<number, Way>();

  /** Whatever isn't named is forgotten. */
  set(places: ReadonlyMap<number, Coordinates>): void {
    for (const key of this.ways.keys()) if (!places.has(key)) this.ways.delete(key);
    for (const [key, { latitude, longitude }] of places) {
      const way = this.ways.get(key);
      if (way?.to.latitude === latitude && way.to.longitude === longitude) continue;
      const to = { latitude, longitude };
      this.ways.set(key, { from: way ? this.place(key) : to, to, since: performance.now() });
    }
  }

  place(key: number): Coordinates {
    const { from, to, since } = this.ways.get(key)!;
    const done = Math.min(1, (performance.now() - since) / GLIDE_MS);
    if (done === 1) return to;
    const between = (side: keyof Coordinates) => from[side] + (to[side] - from[side]) * done;
    return { latitude: between('latitude'), longitude: between('longitude') };
  }

  get areMoving(): boolean {
    return [...this.ways.values()].some(({ from, to, since }) => from !== to && performance.now() - since < GLIDE_MS);
  }
}
