/** The shell's own panels over the pages, by the names that `Layers` knows. */
export const ABUSE_CONTENT = 'abuse-content';
export const TECHNICAL_BREAK = 'technical-break';
export const STATUS_TAKEN = 'status-taken';
/** The phone's native layer shows a call in front of the app. */
export const NATIVE_CALL = 'video-connection-overlay';
export const NATIVE_CALL_SMALL = 'video-connection-overlay-when-pip';
