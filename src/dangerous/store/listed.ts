import { firstValueFrom, type Observable } from 'rxjs';

/** What the server has now, before an upload. Only a list tells that something is gone: an empty answer fails. */
export async function listed<Row>(server: Observable<Row[]>): Promise<Row[]> {
  const rows = await firstValueFrom(server, { defaultValue: undefined });
  if (!Array.isArray(rows)) throw { msg: '服务器未返回数据，请稍后再次上传' };
  return rows;
}
