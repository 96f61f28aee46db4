/** Styles of a library that loads late. They come first, so that the app's own rules win over them. */
export function addStyles(text: string): void {
  const style = document.createElement('style');
  style.textContent = text;
  document.head.prepend(style);
}
