/** Whether the person lets the browser show notices. Those of phones leave them to service workers, and the app has none. */
export const noticeLeave = (): NotificationPermission =>
  'Notification' in window && !/Android|iPhone|iPad/.test(navigator.userAgent) ? Notification.permission : 'denied';
