/** One work of this name after the other, in all tabs. Without a secure context there are no locks. */
export const inTurn = async <T>(name: string, work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request(`drovo/${name}`, work) : work();

export const isTurnTaken = async (name: string): Promise<boolean> =>
  !!(await navigator.locks?.query())?.held?.some(lock => lock.name === `drovo/${name}`);
