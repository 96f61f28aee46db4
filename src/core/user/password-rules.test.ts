/*
 * Tables of inputs pin the limits of the three predicates, with the expected result last in a row.
 */
import { isInitialPassword, isMobileNumber, isStrongPassword } from './password-rules';

describe('password rules', () => {
  // "abcd____" is long enough but has two classes; in "ABCD密码12" the Chinese characters count as
  // the third.
  it.each([
    ['abcdefgh', false],
    ['abcd____', false],
    ['Abcdef12', true],
    ['Abcde12', false],
    ['abc_1234', true],
    ['ABCD密码12', true],
  ])('strong: %s → %s', (password, expected) => expect(isStrongPassword(password)).toBe(expected));

  // "3456" and "9123456" also end the name, but only six characters qualify.
  it.each([
    ['site9123456', '123456', true],
    ['site9123456', '3456', false],
    ['site9123456', '9123456', false],
    ['123456x', '123456', false],
  ])('initial: %s with %s → %s', (name, password, expected) =>
    expect(isInitialPassword(name, password)).toBe(expected),
  );

  // The second digit must lie between 3 and 8.
  it.each([
    ['13800138000', true],
    ['12800138000', false],
    ['19800138000', false],
    ['1380013800', false],
    ['138001380001', false],
    ['1380013800a', false],
  ])('mobile: %s → %s', (number, expected) => expect(isMobileNumber(number)).toBe(expected));
});
