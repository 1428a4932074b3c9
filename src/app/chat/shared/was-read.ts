/** The server writes it in more than one way. */
export const wasRead = (mark: unknown): boolean => ![false, 0, '0', '', null, undefined].includes(mark as never);
