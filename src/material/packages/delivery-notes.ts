import { firstValueFrom } from 'rxjs';
import type { DeliveryNoteLine } from '@app/api/v2/materials/material.model';
import { listOf } from '@app/core/local/transfer/download-table';
import type { LocalMaterial } from '../store/local-material';

/** The lines of a delivery note, or why no record can be made of it. */
export type FoundNote = DeliveryNoteLine[] | string;

export function noteByNumber(local: LocalMaterial, number: string): Promise<FoundNote> {
  return findNote(local, number, '本地已存在该送货单数据！', `不存在名称为：${number}的送货单！`);
}

/** The code holds the note's id, alone or as the second of its parts. */
export function noteByCode(local: LocalMaterial, code: string): Promise<FoundNote> {
  const [first, second] = code.split(':');
  return findNote(local, second || first, '本地已存在该扫码数据！', '该二维码无效！');
}

async function findNote(local: LocalMaterial, key: string, known: string, unknown: string): Promise<FoundNote> {
  const isKnown = (id: string) =>
    firstValueFrom(local.hasRecord(({ sourceId, extend1 }) => [sourceId, extend1].includes(id)));
  // Dots alone stay a step through the path, however they are encoded.
  if (/^\.*$/.test(key)) return unknown;
  if (await isKnown(key)) return known;
  const lines = await firstValueFrom(listOf(local.api.material.queryInvoice(key)));
  if (!lines.length) return unknown;
  return (await isKnown(lines[0].invoiceId)) ? known : lines;
}
