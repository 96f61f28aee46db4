import { firstValueFrom } from 'rxjs';
import type { DeliveryNoteLine } from '@app/api/v2/material.model';
import { listOf } from '@app/core/local/models/download-table';
import type { LocalMaterial } from '../store/local-material';

/* Both yield the lines of a delivery note, or fail with what the user is to be told. */

export function noteByNumber(local: LocalMaterial, number: string): Promise<DeliveryNoteLine[]> {
  return findNote(local, number, '本地已存在该送货单数据！', `不存在名称为：${number}的送货单！`);
}

/** The code holds the note's id, alone or as the second of its parts. */
export function noteByCode(local: LocalMaterial, code: string): Promise<DeliveryNoteLine[]> {
  const [first, second] = code.split(':');
  return findNote(local, second || first, '本地已存在该扫码数据！', '该二维码无效！');
}

async function findNote(local: LocalMaterial, key: string, known: string, unknown: string) {
  const refuseKnown = async (id: string) => {
    if (await firstValueFrom(local.hasRecord(({ sourceId, extend1 }) => sourceId === id || extend1 === id)))
      throw new Error(known);
  };
  // Dots alone stay a step through the path, however they are encoded.
  if (/^\.*$/.test(key)) throw new Error(unknown);
  await refuseKnown(key);
  const lines = await firstValueFrom(listOf(local.api.material.queryInvoice(key)));
  if (!lines.length) throw new Error(unknown);
  await refuseKnown(lines[0].invoiceId);
  return lines;
}
