import { Pipe, type PipeTransform } from '@angular/core';
import { Velmor } from '@app/core/velmor';

const names: Record<number, Record<number, string>> = {
  // Businesses and checks
  1: {
    1: '质量实测',
    2: '日常安全实测',
    4: '常规评估',
    8: '专项评估',
    16: '安全纠察',
    32: '扬尘治理月检',
    64: '安全巡查',
    128: '工序验收',
    512: '安全巡检',
    1024: '季度评估质量实测',
    2048: '月度评估质量实测',
    4096: '季度评估安全实测',
    8192: '月度评估安全实测',
    16384: '工序验收',
    32768: '安全巡检',
    65536: '隐患源巡检',
    131072: '隐患巡查',
    262144: '专项检查',
    524288: '安全验收',
    1048576: '安全日检',
    2097152: '安全周检',
    4194304: '施工单位月检',
    8388608: '建设单位月检',
    1073741824: '检查评分',
  },
  // Levels of a problem
  2: { 1: '优秀做法', 2: '一般缺陷', 4: '严重缺陷' },
  // States of its rectification
  3: { 4: '待整改', 8: '整改中', 16: '待验证', 32: '无法整改' },
  // Parties
  4: { 1: '监理单位', 2: '施工单位', 4: '第三方' },
};

/** The configuration keys of the names that each tenant chooses. */
const tenantNames: Record<number, Record<number, 'biz256:title' | 'party:name'>> = {
  1: { 256: 'biz256:title' },
  4: { 8: 'party:name', 16: 'party:name', 32: 'party:name', 64: 'party:name', 128: 'party:name' },
};

/** `code | codeName: 3` shows a code as its name. Kinds: 1 business, 2 problem level, 3 rectification, 4 party. */
@Pipe({ name: 'codeName', pure: false })
export class CodeNamePipe implements PipeTransform {
  transform(code: number, kind: number): string {
    const custom = kind === 1 ? Velmor.config.get('enum:type:1') : undefined;
    const name = typeof custom === 'function' ? custom(code) : custom?.[code];
    if (name) return name;
    const key = tenantNames[kind]?.[code];
    return key ? Velmor.config.get(key)! : (names[kind]?.[code] ?? '其它');
  }
}
