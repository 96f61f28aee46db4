export interface KeyValueOption {
  /** "qt" when the user typed the value. */
  key: string | number;
  value: string;
}
