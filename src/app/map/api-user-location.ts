import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { OwnPosition, PositionReply } from '@contract/replies';
import { accepted, ApiService } from '../core/requests/api.service';

/** Where somebody is, and where the map opens. */
@Service()
export class ApiUserLocation {
  private readonly api = inject(ApiService);

  setUserPosition = (position: OwnPosition) => this.api.putAuthenticated<Reply>('/user/location/', position).then(accepted);
  getUserPosition = () => this.api.getAuthenticated<PositionReply>('/user/location/');
  getUserPositionByUserId = (userId: number) => this.api.getAuthenticated<PositionReply>(`/user/location/${userId}`);
  /** For before the own position is known; `locale` is a language tag such as "pl-PL". */
  getCoordinatesByLanguage = (locale: string) => this.api.getAuthenticated<PositionReply>(`/place/${encodeURIComponent(locale)}`);
  deleteLocation = () => this.api.deleteAuthenticated<Reply>('/user/location/').then(accepted);
}
