import type { OverlayEventDetail } from '@ionic/core';

type Overlay = Pick<HTMLIonModalElement, 'present' | 'dismiss' | 'onWillDismiss'>;

const OVERLAYS = ['ion-modal', 'ion-alert', 'ion-action-sheet', 'ion-popover', 'ion-loading']
  .map((name) => `${name}:not(.overlay-hidden)`)
  .join();

/** Marks an overlay without which nothing goes on: the login, and what it asks. */
export const REQUIRED = 'required';

const doubleTapTime = () => new Promise((resolve) => setTimeout(resolve, 400));

const opening = new Set<unknown>();
let required: Promise<unknown> = Promise.resolve();
let closings = 0;

/**
 * Yields how the overlay was dismissed. Does nothing while one of the same kind is still opening, so that a doubled tap
 * opens one.
 */
export async function openOverlay(
  kind: unknown,
  create: () => Promise<Overlay>,
  isRequired = false,
): Promise<OverlayEventDetail | undefined> {
  if (opening.has(kind)) return undefined;
  opening.add(kind);
  const opened = open(create, isRequired);
  // The second tap may have been on its way before the overlay covered the button.
  const settled = opened.then((overlay) => overlay && Promise.race([overlay.dismissal, doubleTapTime()]));
  void settled.catch(() => undefined).then(() => opening.delete(kind));
  return (await opened)?.dismissal;
}

async function open(create: () => Promise<Overlay>, isRequired: boolean) {
  if (!isRequired && !(await mayOpen())) return undefined;
  const created = create();
  const dismissal = created.then((overlay) => overlay.onWillDismiss());
  if (isRequired) required = Promise.all([required, dismissal.catch(() => undefined)]);
  await (await created).present();
  return { dismissal };
}

/**
 * Waits while the login is open: an overlay that came later would take the keyboard from it. False when everything has
 * been closed meanwhile.
 */
export async function mayOpen(): Promise<boolean> {
  const before = closings;
  for (let waited; waited !== required;) await (waited = required);
  return closings === before;
}

/** Closes what lies over the pages, the login excepted. */
export function closeOverlays(): void {
  closings++;
  for (const overlay of shownOverlays()) if (!overlay.classList.contains(REQUIRED)) void overlay.dismiss();
}

/** Whether the phone's back button is for this element: it shows, and no alert, sheet or busy indicator lies above it. */
export function isOnTop(element: HTMLElement): boolean {
  if (!element.getClientRects().length) return false;
  const height = (overlay: HTMLElement) => Number(getComputedStyle(overlay).zIndex);
  const top = shownOverlays()
    .sort((a, b) => height(a) - height(b))
    .at(-1);
  return (top ?? null) === element.closest('ion-modal');
}

function shownOverlays() {
  return [...document.querySelectorAll<HTMLElement & Overlay>(OVERLAYS)];
}
