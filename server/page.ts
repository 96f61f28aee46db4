/** A page of a longer list, with the number of all rows under each name that the app reads. */
export function page<Row>(rows: Row[], skip: unknown = 0, limit: unknown = rows.length) {
  const from = Number(skip);
  const items = rows.slice(from, from + Number(limit));
  return { items, totalNum: rows.length, total: rows.length, totalRecords: rows.length };
}
