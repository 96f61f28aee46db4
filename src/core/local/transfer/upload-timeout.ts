/** Uploads send whole tables, in milliseconds. */
export const UPLOAD_TIMEOUT = 90_000;
