/**
 * Another picture may stand at the same address by now, and a page goes on showing what it has loaded from there. An address
 * that is signed would no longer hold.
 */
export const renewed = (address: string | null | undefined, at: number): string | null =>
  !address || address.includes('?') ? address ?? null : `${address}?v=${at}`;
