const OVERLAYS = ['ion-modal', 'ion-alert', 'ion-action-sheet', 'ion-popover', 'ion-loading']
  .map((name) => `${name}:not(.overlay-hidden)`)
  .join();

/** Alerts, sheets and busy indicators lie above the pages; the phone's back button is theirs then. */
export function isOnTop(element: HTMLElement): boolean {
  const overlays = [...document.querySelectorAll<HTMLElement>(OVERLAYS)];
  const top = overlays.sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex)).at(-1);
  return (top ?? null) === element.closest('ion-modal');
}
