const CONNECTION_PAGES = ['video-chat-module', 'video-receiver-module', 'location-client', 'location-drovante'];

/** The page of a call or a job: nothing takes anybody out of it, and nothing else begins meanwhile. */
export const isConnectionPage = (address: string): boolean => CONNECTION_PAGES.includes(address.split(/[/?#]/)[1]!);
