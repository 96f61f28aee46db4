/**
 * Tells a part of a page each time its page has entered, the first time and whenever the user comes back to it. Ionic
 * tells that only the page itself. To be called when the part's view is there.
 */
export function onPageEntered(part: HTMLElement, entered: () => void): void {
  part.closest('.ion-page')!.addEventListener('ionViewDidEnter', entered);
}
