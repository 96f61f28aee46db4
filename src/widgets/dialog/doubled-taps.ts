/** A tap that follows another so soon and so near is the second half of a doubled one. */
const WITHIN = 400;
const AROUND = 30;

/**
 * Keeps the second half of a doubled tap from what the first half has opened: there it would choose something unseen.
 * `opened` selects what opens over a page at once.
 */
export function dropDoubledTaps(opened: string): void {
  let last: MouseEvent | undefined;
  const isIn = ({ target }: Event) => !!(target as Element).closest?.(opened);
  const take = (tap: MouseEvent) => {
    // A key or a script clicks at no place.
    if (!tap.detail) return;
    const isDoubled =
      !!last &&
      tap.timeStamp - last.timeStamp < WITHIN &&
      Math.hypot(tap.clientX - last.clientX, tap.clientY - last.clientY) < AROUND;
    if (isDoubled && isIn(tap) && !isIn(last!)) tap.stopPropagation();
    last = tap;
  };
  document.addEventListener('click', take, { capture: true });
}
