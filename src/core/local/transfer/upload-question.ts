/**
 * What an upload must ask the user before it sends anything: it fails with this. Whoever began it asks, runs the answer
 * and uploads again. Without `no`, a refusal ends the upload.
 */
export class UploadQuestion {
  constructor(
    readonly text: string,
    readonly answers: { yes(): Promise<unknown>; no?(): Promise<unknown> },
    /** The button of the first answer. */
    readonly yes = '是',
  ) {}
}
