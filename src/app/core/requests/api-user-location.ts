import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { OwnPosition, PositionReply } from '@contract/replies';
import { accepted, ApiService } from './api.service';

/** The own position on the map. */
@Service()
export class ApiUserLocation {
  private readonly api = inject(ApiService);

  setUserPosition = (position: OwnPosition) => this.api.putAuthenticated<Reply>('/user/location/', position).then(accepted);
  getUserPosition = () => this.api.getAuthenticated<PositionReply>('/user/location/');
  getUserPositionByUserId = (userId: number) => this.api.getAuthenticated<PositionReply>(`/user/location/${userId}`);
  deleteLocation = () => this.api.deleteAuthenticated<Reply>('/user/location/').then(accepted);
}
