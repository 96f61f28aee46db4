import type { PermissionTree } from '../../api/v2/accounts/permission.model';
import { parseLiteral } from '../values/literal';

/** What stands at a path, such as "batch.check"; undefined when a step of it is missing. */
function permissionAt(permissions: PermissionTree | undefined, path: string): unknown {
  return path
    .split('.')
    .reduce<unknown>(
      (node, step) => (isRecord(node) && Object.hasOwn(node, step) ? node[step] : undefined),
      permissions,
    );
}

/** `AuthService.can`, for a user who isn't the administrator. */
export function isPermitted(permissions: PermissionTree | undefined, expression: string): boolean {
  const [path, literal = ''] = expression.split(/==|!=/).map((part) => part.trim());
  const isEqual = /==|!=/.exec(expression)?.[0] === '==';
  const value = permissionAt(permissions, path);
  if (value === undefined) return false;
  if (literal && equals(value, parseLiteral(literal)) === isEqual) return false;
  return !isRecord(value) || Object.hasOwn(value, 'value');
}

export function permissionValue(permissions: PermissionTree | undefined, path: string): any {
  const value = permissionAt(permissions, path);
  if (!value) return null;
  return isRecord(value) ? value['value'] : value;
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}

/** A number equals its text, a truth value 1 or 0, null only what is missing, and a record nothing. */
function equals(value: unknown, literal: unknown): boolean {
  if (isRecord(value)) return false;
  if ((value ?? null) === null || literal === null) return (value ?? null) === literal;
  return typeof value === typeof literal ? value === literal : Number(value) === Number(literal);
}
