import { readFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import type { Plugin } from 'vitest/config';

const SIGNAL_MEMBER = /= (input|output|outputFromObservable|model|viewChild|contentChild)(ren)?(\.required)?[<(]/;

/** Lets Angular compile a component while its test runs, so that no test waits for a build of the whole app. */
export function componentsInTests(): Plugin {
  return {
    name: 'components-in-tests',
    enforce: 'pre',
    async transform(source, file) {
      if (file.includes('node_modules') || !/@(Component|Directive)\(/.test(source)) return undefined;
      const code = source
        .replace(/templateUrl: '(.+?)'/g, (_, path: string) => {
          return `template: ${JSON.stringify(readFileSync(resolve(dirname(file), path), 'utf8'))}`;
        })
        .replace(/styleUrls?: ('.+?'|\[.+?\]),?/g, '');
      return SIGNAL_MEMBER.test(code) ? declareSignalMembers(code, file) : { code, map: null };
    },
  };
}

/** Inputs, outputs and queries that are made by a call are invisible at run time until they have a decorator. */
async function declareSignalMembers(code: string, file: string): Promise<{ code: string; map?: string }> {
  const [{ default: ts }, { angularJitApplicationTransform }] = await Promise.all([
    import('typescript'),
    import('@angular/compiler-cli'),
  ]);
  const options = {
    target: ts.ScriptTarget.ES2022,
    module: ts.ModuleKind.ESNext,
    experimentalDecorators: true,
    useDefineForClassFields: false,
    isolatedModules: true,
    sourceMap: true,
    noResolve: true,
    noLib: true,
    types: [],
  };
  const program = ts.createProgram([file], options, {
    ...ts.createCompilerHost(options),
    getSourceFile: (name) => ts.createSourceFile(name, code, options.target, true),
  });
  const result: { code: string; map?: string } = { code };
  const keep = (name: string, text: string) => (result[name.endsWith('.map') ? 'map' : 'code'] = text);
  program.emit(undefined, keep, undefined, false, { before: [angularJitApplicationTransform(program)] });
  return { ...result, code: result.code.replace(/\/\/# sourceMappingURL=.*/, '') };
}
