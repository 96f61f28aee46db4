/** Where a station lists its tests, below its enterprise. Both answer `{ items, totalNum }`. */
export const witnessLists = {
  material: 'Business/Material/MaterialInspect/QueryMaterialDetailAsync',
  concrete: 'Business/Material/QueryMaterialSampleTest',
} as const;

export const WITNESS_PAGE_SIZE = 20;
