/*
 * Searches the sources for icon names and reports those that importing './icons' has not
 * registered.
 */
import { readdirSync, readFileSync } from 'node:fs';
import './icons';

it('knows every icon that a template or a record names', () => {
  const { map } = (window as unknown as { Ionicons: { map: Map<string, string> } }).Ionicons;
  const unknown: string[] = [];
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /\.(ts|html)$/.test(file));
  for (const file of files) {
    const source = readFileSync(`src/${file}`, 'utf8');
    const tags = source.match(/<ion-icon\b[^>]*/g) ?? [];
    // Reads fixed names, quoted names in a bound `[name]`, and `icon` values in code.
    // `[name]="open ? 'up' : 'down'"` yields both; a bound variable yields none here.
    const named = [
      ...tags.flatMap((tag) => [...tag.matchAll(/\sname="([^"]+)"/g)]),
      ...tags.flatMap((tag) => [...(tag.match(/\[name\]="[^"]+"/)?.[0] ?? '').matchAll(/[?:|] *'([^']+)'/g)]),
      ...source.matchAll(/\bicon(?:: string)?[:=] *'([^']+)'/gi),
    ];
    // Collected with their files, so that one run shows every unknown name it finds.
    unknown.push(
      ...named
        .map(([, name]) => name)
        .filter((name) => !map.has(name))
        .map((name) => `${file}: ${name}`),
    );
  }
  expect(unknown).toEqual([]);
});
