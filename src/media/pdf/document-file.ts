const PDF = 'application/pdf';

/** A document as other apps take it: many know its kind only by the type and by the ending of the name. */
export async function documentFile(content: Blob, name: string): Promise<File> {
  const isPdf = (await content.slice(0, 1024).text()).includes('%PDF-');
  // What answers for a missing document must not go out under its name.
  if (!isPdf && /html|json/.test(content.type)) throw new Error(`no document but ${content.type}`);
  const fullName = isPdf && !/\.pdf$/i.test(name) ? `${name}.pdf` : name;
  return new File([content], fullName, { type: isPdf ? PDF : content.type });
}
