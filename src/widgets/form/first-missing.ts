/** What a form must have, and what it says without it. */
export type Need = readonly [has: unknown, refusal: string];

/** The needs that problem forms share; each lists its own in the order in which they are told. */
export const needs = {
  photo: (count: number): Need => [count, '请添加问题附件'],
  region: (region: unknown): Need => [region, '请选择区域位置!'],
  item: (target: unknown): Need => [target, '请选择问题项!'],
  unit: (id: unknown): Need => [id, '请选择责任单位!'],
  person: (id: unknown): Need => [id, '请选择责任人!'],
  records: (batch: unknown, matter: unknown): Need => [batch && matter, '验收批与事项未生成!'],
};

export function firstMissing(all: readonly Need[]): string | undefined {
  return all.find(([has]) => !has)?.[1];
}
