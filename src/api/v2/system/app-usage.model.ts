/** How often a part of the enterprise used the app, with one cell for each business. */
export interface UsageRow {
  name: string;
  items: { count: number }[];
  children: UsageRow[];
}
