import ownStyles from './map.css' with { loader: 'text' };

document.head.append(styleOf(ownStyles));

/** Styles of a library that loads late. They come first, so that the app's own rules win over them. */
export function addStyles(text: string): void {
  document.head.prepend(styleOf(text));
}

function styleOf(text: string): HTMLStyleElement {
  const style = document.createElement('style');
  style.textContent = text;
  return style;
}
