/** New accounts get the last six characters of the user name as password. */
export function isInitialPassword(username: string, password: string): boolean {
  return password.length === 6 && username.endsWith(password);
}
