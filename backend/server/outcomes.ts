/** Replies that say how the request went. All others carry their data alone, or nothing; a refusal always says so. */
export const SAYS_OK: ReadonlySet<string> = new Set([
  'POST /login/', 'POST /register/', 'POST /register/after-social/', 'POST /password-recover/', 'POST /password-recover/confirmation',
  'POST /change-password/', 'POST /change-email/', 'POST /user/change-nick/',
  'POST /user/profile/draft', 'PUT /user/verify/', 'PUT /user/location/',
  'POST /user/favourite/:id', 'POST /report/:id', 'GET /user/status/',
  'POST /user/finder/clear', 'POST /user/notification/clear', 'POST /user/notification/connection-history/clear', 'POST /chat/clear',
  'POST /chat/message/:id', 'POST /disconnect/check/:id', 'POST /connection/prepare/in-person/:id',
  'POST /transaction-history/latest/tip/:transaction', 'POST /transaction-history/payout', 'POST /promo-code/', 'POST /wallet/validate/add-cash',
  'POST /user/pin/', 'POST /user/pin/change', 'POST /user/pin/check', 'POST /card-payment/', 'POST /social/google', 'POST /social/facebook',
]);
