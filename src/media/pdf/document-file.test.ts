/*
 * Checks which name and type a document is handed out with, and that an error answer is refused.
 */
import { documentFile } from './document-file';

// The first row lacks type and ending and gains both; the second keeps its capital ending and gets
// no other.
it.each([
  ['%PDF-1.7', '', 'JC2026.001', 'JC2026.001.pdf', 'application/pdf'],
  ['\ufeff%PDF-1.4', 'application/octet-stream', '通知书.PDF', '通知书.PDF', 'application/pdf'],
  ['PK', 'application/msword', '台账.docx', '台账.docx', 'application/msword'],
])('names a document as other apps know it: %s', async (content, type, name, fullName, fullType) => {
  const file = await documentFile(new Blob([content], { type }), name);
  expect([file.name, file.type]).toEqual([fullName, fullType]);
});

it('hands out no error in the place of a document', async () => {
  const answer = new Blob(['{"error":"not found"}'], { type: 'application/json' });
  await expect(documentFile(answer, '通知书.pdf')).rejects.toThrow();
});
