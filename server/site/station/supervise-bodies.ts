/** The code with which the ids of the sample district's projects begin. */
export const DISTRICT = '32101';

/** Who oversees an evaluation. */
export const superviseBodies = [
  { id: 1, name: '市市政工程监督站', identitys: 'municipal', label: '' },
  { id: 2, name: '市建筑工程监督站', identitys: 'building', label: '' },
  { id: 3, name: '滨江区质安监站', identitys: 'binjiang', label: DISTRICT },
];
