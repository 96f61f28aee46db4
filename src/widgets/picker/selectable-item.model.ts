/** A record that a picker offers. The page that asks hands over its own records and finds the marks on them. */
export interface SelectableItem {
  id: string | number;
  name: string;
  /** Shown in place of the name. */
  aliasName?: string;
  /** A person's account. */
  accountNumber?: string | number;
  checked?: boolean;
}
