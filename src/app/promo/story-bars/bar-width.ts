/** So many bars share the row evenly. */
const FEW = 15;
/** Px, by the distance from the current one. */
const WIDTHS = [30, 30, 30, 20, 10];

/** How wide a story's bar is at least, in px; null when it has no place. Of many stories those around the current one stand out. */
export function barWidth(index: number, current: number, count: number): number | null {
  const isHidden = current >= count - 9 ? index < count - 19 : current <= 9 ? index > 19 : Math.abs(index - current) > 9;
  if (isHidden) return null;
  // At the start, they would have no neighbours before them.
  return count > FEW ? WIDTHS[Math.abs(index - Math.max(current, 2))] ?? 0 : 0;
}
