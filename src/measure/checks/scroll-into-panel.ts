/** The keyboard needs a moment to take its room from the list. */
const DELAY = 100;

/** Scrolls a check panel's list until a row ends at its lower edge. */
export function scrollIntoPanel(row: HTMLElement): void {
  setTimeout(() => {
    const list = row.closest('.measure-batchs-checks');
    const below = row.getBoundingClientRect().bottom - (list?.getBoundingClientRect().bottom ?? 0);
    list?.scrollTo({ top: list.scrollTop + below, behavior: 'smooth' });
  }, DELAY);
}
