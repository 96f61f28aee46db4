/** One page of a list that the server answers in parts. */
export interface Page<Item> {
  items: Item[];
  /** How many there are over all pages. */
  totalNum: number;
}
