/*
 * Sets up ESLint for the repository and adds a rule of its own that keeps the folders of src/ in
 * layers. The rule turns both the importing and the imported file into absolute paths, takes the
 * first folder below src/ of each and compares their places in the list of layers. It reports a
 * forbidden direction or, for an allowed import, a relative path where the alias is due, which it
 * can also fix. The configuration at the end switches the rule on for TypeScript in src/.
 */
import { dirname, relative, resolve, sep } from 'node:path';
import eslint from '@eslint/js';
import angular from 'angular-eslint';
import { defineConfig, globalIgnores } from 'eslint/config';
import typescript from 'typescript-eslint';

/** The folders of src/, lowest first: a folder may import from its own layer and from those before it. */
const layers = [
  ['platform'],
  ['core', 'api', 'theme'],
  ['widgets'],
  ['map'],
  ['media'],
  ['measure'],
  'auth desktop acceptance problem supervise safety dangerous material progress report message'.split(' '),
];
/**
 * The last layer is special: its folders may not import from one another either, so it must stay
 * at the end of the list.
 */
const business = layers.length - 1;
const source = resolve(import.meta.dirname, 'src');
/**
 * src/core/local/files.ts gives 'core'. A file outside src/ gives '..', and one directly in it
 * gives its own name; neither is in a layer.
 */
const folderOf = (file) => relative(source, file).split(sep)[0];
/**
 * Gives -1 for a folder that is in no layer, and the rule then leaves the import alone. A new
 * folder is therefore unchecked until it is listed.
 */
const layerOf = (folder) => layers.findIndex((folders) => folders.includes(folder));
/** Tests and samples try what the businesses share on a real store. */
const isTrial = (file) => file.endsWith('.test.ts') || dirname(file).endsWith(`${sep}samples`);
const isStore = (file) => dirname(file).endsWith(`${sep}store`);

/** Holds what ARCHITECTURE.md says about who may import whom. import() stays free, except for a file's own name. */
const imports = {
  meta: {
    type: 'problem',
    fixable: 'code',
    schema: [],
    messages: {
      layer: 'src/{{from}} must not import from src/{{to}}, see "Layers" in ARCHITECTURE.md.',
      alias: 'Import from another folder of src/ by "@app/…".',
      self: 'A file that imports itself fails at run time: use the class.',
    },
  },
  create(context) {
    /** The file that an import names, without its ending; nothing for a package. */
    function fileOf({ value }) {
      if (value.startsWith('@app/')) return resolve(source, value.slice('@app/'.length));
      if (value.startsWith('.')) return resolve(dirname(context.filename), value);
    }

    // Exports without a source, such as export const, arrive here with a null name and are passed
    // over, as are packages.
    function check({ source: name }) {
      const file = name && fileOf(name);
      if (!file) return;
      const [from, to] = [folderOf(context.filename), folderOf(file)];
      const [fromLayer, toLayer] = [layerOf(from), layerOf(to)];
      if (from === to || fromLayer < 0 || toLayer < 0) return;
      // From widgets (2) to map (3) is banned as upward, from safety to problem (both 6) as
      // between businesses. From core to api (both 1) is allowed.
      const isBanned = toLayer > fromLayer || toLayer === business;
      // A trial may reach into a store in spite of the ban, but then falls to the next branch and
      // still needs the alias. Files in the layer of core may use relative paths to their
      // neighbours.
      if (isBanned && !(isTrial(context.filename) && isStore(file)))
        context.report({ node: name, messageId: 'layer', data: { from, to } });
      else if (name.value.startsWith('.') && fromLayer !== layerOf('core'))
        context.report({
          node: name,
          messageId: 'alias',
          fix: (fixer) => fixer.replaceText(name, `'@app/${relative(source, file).replaceAll(sep, '/')}'`),
        });
    }

    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      // Checks literal names alone, since a computed one can't be resolved here. An import names
      // its file without .ts, so the ending is cut off before comparing.
      ImportExpression({ source: name }) {
        if (typeof name.value === 'string' && fileOf(name) === context.filename.replace(/\.ts$/, ''))
          context.report({ node: name, messageId: 'self' });
      },
    };
  },
};

/**
 * The entry for src/ carries the type information that no-floating-promises needs, so that rule
 * can't simply move to the entry for all files.
 */
export default defineConfig(
  globalIgnores(['dist', '.angular', 'test-results', 'android', 'ios']),
  { linterOptions: { reportUnusedDisableDirectives: 'error' } },
  {
    files: ['**/*.{ts,js,mjs}'],
    extends: [eslint.configs.recommended, typescript.configs.recommended],
    rules: {
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-empty-object-type': 'off',
      '@typescript-eslint/no-unsafe-declaration-merging': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      // TypeScript knows which names exist.
      'no-undef': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { app: { rules: { imports } } },
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      'app/imports': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      'no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          message: "It loads all of Ionic at once: import from '@ionic/angular/ion-button' and the like.",
        },
      ],
      // Inputs, outputs and constructors are named and built as their users need them.
      '@angular-eslint/no-input-rename': 'off',
      '@angular-eslint/no-output-native': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/no-output-rename': 'off',
      '@angular-eslint/prefer-inject': 'off',
      '@angular-eslint/use-lifecycle-interface': 'off',
    },
  },
  {
    files: ['**/*.ts'],
    ignores: ['src/map/**'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector:
            ':matches(Literal[value=/leaflet/], TemplateElement[value.raw=/leaflet/], TSQualifiedName[left.name="L"])',
          message: "Only src/map names Leaflet: use the types of its parts, in browser tests 'src/map/map-parts'.",
        },
      ],
    },
  },
  { files: ['**/*.html'], extends: [angular.configs.templateRecommended] },
);
