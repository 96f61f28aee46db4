import type { LibraryExtendField } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { wholeNumber } from '../formula/read-number';

type FormField = Pick<LibraryExtendField, 'name' | 'value'>;

/**
 * Computes a form field such as "{长(m)} * ({宽(m)} + 0.5)" from the fields that it names: numbers, + - * / and
 * brackets. Null when the text is no such formula or a field that it names holds no number.
 */
export function calculateFormula(formula: string, fields: FormField[]): number | null {
  const { add, sub, mul, div } = Velmor.math;
  let rest = formula.trim();

  // What can't be read is NaN, and so is every result that it enters.
  const value = sum();
  return rest || Number.isNaN(value) ? null : value;

  function sum(): number {
    let total = product();
    for (let sign = take(/^[+-]/); sign; sign = take(/^[+-]/)) {
      total = sign === '+' ? add(total, product()) : sub(product(), total);
    }
    return total;
  }

  function product(): number {
    let total = operand();
    for (let sign = take(/^[*/]/); sign; sign = take(/^[*/]/)) {
      total = sign === '*' ? mul(total, operand()) : div(total, operand());
    }
    return total;
  }

  function operand(): number {
    const sign = take(/^[+-]/);
    if (sign) return sign === '-' ? sub(operand(), 0) : operand();
    if (take(/^\(/)) {
      const inner = sum();
      return take(/^\)/) ? inner : NaN;
    }
    const field = fields.find(({ name }) => rest.startsWith(`{${name}}`));
    if (field) {
      rest = rest.slice(field.name.length + 2).trimStart();
      return fieldNumber(field);
    }
    return Number(take(/^(\d+\.?\d*|\.\d+)/) || NaN);
  }

  function take(pattern: RegExp): string {
    const [text] = pattern.exec(rest) ?? [''];
    rest = rest.slice(text.length).trimStart();
    return text;
  }
}

function fieldNumber({ value }: FormField): number {
  return value == null || value === '' ? NaN : wholeNumber(value);
}
