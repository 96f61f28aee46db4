/** Permissions by the steps of their names; a leaf is a plain value or a record with `value`. */
export interface PermissionTree {
  [step: string]: unknown;
}

/** A link tile of the workbench. */
export interface PermissionResource {
  name: string;
  /** The file group of the tile's icon. */
  value: string;
  remark?: string;
  /** The permission that shows the tile. */
  group: string;
}
