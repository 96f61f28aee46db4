/** The enterprise's library of documents (项目资料): its categories, each with stored files under names of their own. */
export const documentLibrary = [
  { name: '法规与标准', documents: { '施工现场安全手册.pdf': 'safety-manual.pdf' } },
  { name: '监督文件', documents: { '整改通知书（第018号）.pdf': 'rectification-notice.pdf' } },
];
