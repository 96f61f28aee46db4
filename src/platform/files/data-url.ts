/**
 * Turns a blob into a base64 data URL and back; the way back needs base64 after the first comma.
 */
export function toDataUrl(content: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });
}

export function fromDataUrl(url: string): Blob {
  const comma = url.indexOf(',');
  const type = /^data:([^;,]*)/.exec(url)?.[1];
  // `atob` yields one character per byte, with codes 0 to 255.
  const bytes = Uint8Array.from(atob(url.slice(comma + 1)), (character) => character.charCodeAt(0));
  return new Blob([bytes], { type });
}
