import { inject, Service } from '@angular/core';
import type { AddressComponent, PlacesReply } from '@contract/replies';
import { ENVIRONMENT } from './environment';

/** Suggests places while somebody types. No map service is asked: the backend knows the cities of the world. */
@Service()
export class Places {
  private readonly environment = inject(ENVIRONMENT);

  /** Each place by its parts. */
  async suggest(text: string, signal?: AbortSignal): Promise<AddressComponent[][]> {
    const query = new URLSearchParams({ text });
    const response = await fetch(`${this.environment.apiServerURL}/api/place/suggestions?${query}`, { signal });
    if (!response.ok) throw new Error(`Places answered ${response.status}`);
    return (await response.json() as PlacesReply).places;
  }
}
