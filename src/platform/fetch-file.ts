import { Capacitor } from '@capacitor/core';

/** Reads the file at an address, on the phone or on a server. */
export async function fetchFile(address: string): Promise<Blob> {
  const response = await fetch(Capacitor.convertFileSrc(address));
  if (!response.ok) throw new Error(`${response.status} ${address.split('?')[0]}`);
  return response.blob();
}
