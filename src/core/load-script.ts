import { concatMap, from, Observable, of } from 'rxjs';

/**
 * Loads a script of the app's files and runs it. The name of a script resource doesn't say that it is a script, so
 * the server may call it anything, and the browser gets its type from here.
 */
export function loadScript(path: string, isResource = true): Observable<void> {
  const address = isResource ? from(scriptAddress(path)) : of(path);
  return address.pipe(concatMap((source) => runScript(source, path)));
}

async function scriptAddress(path: string): Promise<string> {
  const response = await fetch(path);
  if (!response.ok) throw new Error(`${path}: ${response.status}`);
  return URL.createObjectURL(new Blob([await response.text()], { type: 'text/javascript' }));
}

function runScript(source: string, path: string): Observable<void> {
  return new Observable((subscriber) => {
    const script = document.createElement('script');
    script.src = source;
    script.onload = () => {
      subscriber.next();
      subscriber.complete();
    };
    script.onerror = () => subscriber.error(new Error(`${path} cannot be loaded`));
    document.head.append(script);
    return () => {
      if (source !== path) URL.revokeObjectURL(source);
    };
  });
}
