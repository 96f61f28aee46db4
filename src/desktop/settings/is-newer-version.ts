/** Compares the parts as numbers: 1.10.0 is newer than 1.9.0, and 1.2.0 the same as 1.2. */
export function isNewerVersion(version: string, than: string): boolean {
  const [one, other] = [version, than].map((text) => text.replace(/(\.0+)+$/, ''));
  return one.localeCompare(other, 'en', { numeric: true }) > 0;
}
