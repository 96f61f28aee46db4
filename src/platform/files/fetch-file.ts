import { Capacitor, CapacitorHttp } from '@capacitor/core';
import { fromDataUrl } from './data-url';

/** How long a server may stay silent, in milliseconds. A file may take any time while it keeps coming. */
const SILENCE = 60_000;

/** Reads the file at an address, on the phone or on a server. */
export async function fetchFile(address: string): Promise<Blob> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(() => abort.abort(), SILENCE);
  };
  const isRemote = /^https?:/.test(address);
  try {
    if (isRemote) wait();
    const response = await fetch(Capacitor.convertFileSrc(address), { signal: abort.signal });
    if (!response.ok) throw new Error(`${response.status} ${address.split('?')[0]}`);
    if (!isRemote || !response.body) return await response.blob();

    const parts: BlobPart[] = [];
    const reader = response.body.getReader();
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      parts.push(part.value);
      wait();
    }
    return new Blob(parts, { type: response.headers.get('content-type') ?? '' });
  } finally {
    clearTimeout(timer);
  }
}

/** Reads a file of a server that lets no web page read it, as only the shell can. */
export async function fetchFromShell(address: string): Promise<Blob> {
  const { href: url } = new URL(address);
  const limits = { connectTimeout: SILENCE, readTimeout: SILENCE };
  const { status, data } = await CapacitorHttp.get({ url, responseType: 'blob', ...limits });
  if (status < 200 || status > 299) throw new Error(`${status} ${address.split('?')[0]}`);
  return fromDataUrl(`data:;base64,${data}`);
}
