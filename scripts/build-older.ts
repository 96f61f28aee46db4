import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { build, transform, type BuildOptions, type Plugin } from 'esbuild';
import postcss from 'postcss';
import presetEnv from 'postcss-preset-env';
import ts from 'typescript';

/** The oldest web view for which `older/` is written. */
export const OLDEST = 78;
const options = {
  target: `chrome${OLDEST}`,
  charset: 'utf8',
  minify: true,
  legalComments: 'none',
} satisfies BuildOptions;

/** Writes the build's scripts and styles once more, into `older/`, for phones whose web view nobody renews. */
export async function buildOlder(folder: string): Promise<void> {
  const files = readdirSync(folder).filter((name) => /^((main|polyfills|chunk)-.*\.js|styles-.*\.css)$/.test(name));
  await lower(
    files.map((name) => `${folder}/${name}`),
    `${folder}/older`,
  );
  await build({
    ...options,
    entryPoints: ['scripts/older/functions.js'],
    outdir: `${folder}/older`,
    bundle: true,
    banner: { js: "(function older(){var SCRIPT='('+older+')()';" },
    footer: { js: '})()' },
  });

  // Documents are shown after the login: one set serves all phones.
  const documents = ['build/pdf.min', 'build/pdf.worker.min', 'web/pdf_viewer'];
  const library = `${folder}/pdfjs/legacy`;
  const outExtension = { '.js': '.mjs' };
  await build({
    ...options,
    entryPoints: documents.map((name) => `${library}/${name}.mjs`),
    outdir: library,
    outExtension,
    allowOverwrite: true,
  });

  const page = readFileSync(`${folder}/index.html`, 'utf8');
  const scripts = [...page.matchAll(/<script src="([^"]+)" type="module"/g)].map(([, name]) => name!);
  const app = [
    `<link rel="stylesheet" href="older/${files.find((name) => name.endsWith('.css'))}">`,
    // Before Chromium 90 whatever a finger has tapped gets a frame.
    '<style>:focus{outline:0}</style>',
    '<script src="older/functions.js"></script></head><body><app-root></app-root>',
    ...scripts.map((name) => `<script src="older/${name}" type="module"></script>`),
  ].join('');
  const start = readFileSync('scripts/older/start.js', 'utf8')
    .replace('OLDEST', String(OLDEST))
    .replace('APP', JSON.stringify(app));
  const { code } = await transform(start, { charset: 'utf8', minify: true, target: 'es5' });
  writeFileSync(`${folder}/older/start.js`, code);
}

/** Lowers the syntax of scripts and styles, also of the styles that lie in scripts. */
export async function lower(files: string[], folder: string): Promise<void> {
  const plugin: Plugin = {
    name: 'styles',
    setup({ onLoad }) {
      onLoad({ filter: /\.js$/ }, ({ path }) => ({ contents: lowerComponents(readFileSync(path, 'utf8')) }));
      onLoad({ filter: /\.css$/ }, ({ path }) => ({
        contents: lowerStyles(readFileSync(path, 'utf8')),
        loader: 'css',
      }));
    },
  };
  await build({ ...options, entryPoints: files, outdir: folder, plugins: [plugin] });
}

/** The styles of markers and of what lies on maps, which a script adds to the page. */
const mapStyles = readFileSync('src/map/map.css', 'utf8');

function lowerComponents(script: string): string {
  const source = ts.createSourceFile('script.js', script, ts.ScriptTarget.Latest);
  let [result, end] = ['', 0];
  const visit = (node: ts.Node, holdsStyles: boolean): void => {
    if (ts.isStringLiteralLike(node) && (holdsStyles || node.text === mapStyles)) {
      result += script.slice(end, node.getStart(source)) + JSON.stringify(lowerComponentStyles(node.text));
      end = node.end;
    } else ts.forEachChild(node, (child) => visit(child, holdsStyles || isStyles(node, source)));
  };
  visit(source, false);
  return (result + script.slice(end)).replaceAll('service-worker.js', 'service-worker-older.js');
}

/** Angular keeps a component's styles in a property, Ionic in an accessor. */
function isStyles(node: ts.Node, source: ts.SourceFile): boolean {
  if (ts.isPropertyAssignment(node)) return node.name.getText(source) === 'styles';
  return ts.isGetAccessor(node) && node.name.getText(source) === 'style';
}

/** They lie outside the theme's layers, and win over them as the page's own do. A shadow root knows no layers. */
function lowerComponentStyles(css: string): string {
  return lowerStyles(css.includes(':host') ? css : `@layer base, theme;${css}`);
}

/** Any, with the weight to win over a rule that takes the margins of such elements away. */
const PART = ':not(wbr)';

/**
 * Before Chromium 84 a flex box has no `gap`: margins stand in for it. No condition asks for that, so it asks for another
 * newcomer of the same version.
 */
function gaps(root: postcss.Root): void {
  root.walkDecls(/^(row-|column-)?gap$/, (gap) => {
    const rule = gap.parent as postcss.Rule;
    const has = (name: string, value: RegExp) =>
      rule.some((node) => node.type === 'decl' && node.prop === name && value.test(node.value));
    if (has('display', /grid/)) return;
    const [rows = '', columns = rows] = postcss.list.space(gap.value);
    const [parts, margins] = has('flex-wrap', /^wrap/)
      ? ['*', `margin-right: ${columns}; margin-bottom: ${rows}`]
      : [`${PART} + ${PART}`, has('flex-direction', /column/) ? `margin-top: ${rows}` : `margin-left: ${columns}`];
    const selector = rule.selectors.map((one) => `${one} > ${parts}`).join();
    rule.after(`@supports not (color: revert) { ${selector} { ${margins} } }`);
  });
}

const styles = postcss([gaps, presetEnv({ browsers: `chrome ${OLDEST}`, preserve: false })]);

/** `:where()` has no stand-in: its rules gain a little weight. */
function lowerStyles(css: string): string {
  return styles.process(css.replaceAll(':where(', ':is('), { from: undefined }).css;
}
