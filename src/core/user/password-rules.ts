export const STRONG_PASSWORD_RULE =
  '密码设置规则：不能少于8位,且密码由大写英文/小写英文/数字/特殊符号（以上4类选3类组合）';

const CLASSES = [/[A-Z]/, /[a-z]/, /[0-9]/, /[^A-Za-z0-9]/];

/** At least 8 characters from at least three of the four classes. */
export function isStrongPassword(password: string): boolean {
  return password.length >= 8 && CLASSES.filter((characters) => characters.test(password)).length >= 3;
}

/** A new account's password: the six characters with which the user name ends. */
export function isInitialPassword(username: string, password: string): boolean {
  return password.length === 6 && username.endsWith(password);
}

export function isMobileNumber(text: string): boolean {
  return /^1[3-8]\d{9}$/.test(text);
}
