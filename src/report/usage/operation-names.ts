/** The statistics of persons have their own names for the businesses. */
const names: Record<number, string> = {
  1: '实测实量',
  2: '工序验收',
  3: '材料验收',
  4: '常规评估',
  8: '现场实景',
  10: '土方外运',
  11: '桩基验收',
  12: '隐蔽相片',
  16: '日常管理',
  32: '供方认证',
  64: '防渗漏',
  128: '工序验收',
  256: '日常巡检',
  512: '月度',
  1024: '季度评估-实测实量',
  2048: '月度评估-实测实量',
  4096: '季度评估-安全文明',
  8192: '月度评估-安全文明',
  16384: '工序验收',
  32768: '安全巡检',
  65536: '隐患源巡检',
  131072: '防空鼓开裂',
  262144: '移动验房',
  524288: '安全验收',
};

export const operationName = (batchType: number | string) => names[Number(batchType)] ?? '其它';
