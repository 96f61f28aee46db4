import type { Parameter } from '../api/v2/accounts/user.model';
import { isBrokenList, type SwitchKey, type Switches } from './switches';
import { houseParts, type HousePart } from './values/house-parts';
import { parseLiteral } from './values/literal';

/** The app's configuration: start-up defaults, overwritten by the server's parameters after login. */
export class AppConfig {
  private readonly defaults = new Map<string, unknown>([['parts', houseParts()]]);
  private readonly parameters = new Map<string, unknown>();

  get<Key extends SwitchKey>(key: Key): Switches[Key] {
    return (this.parameters.has(key) ? this.parameters : this.defaults).get(key) as Switches[Key];
  }

  set(values: Partial<Switches>): void {
    for (const [key, value] of Object.entries(values)) {
      this.store(this.defaults, key, value);
      this.parameters.delete(key);
    }
  }

  /** What the list of another site or an older one has set, and this one doesn't name, goes back to the defaults. */
  replace(parameters: Parameter[]): void {
    this.parameters.clear();
    this.reset(parameters);
  }

  /** Functions can't come in this way: a value is read as a literal and otherwise stays text. */
  reset(parameters: Parameter[]): void {
    for (const parameter of parameters) {
      try {
        const { parameterName, parameterValue } = parameter;
        const value = typeof parameterValue === 'string' ? parseLiteral(parameterValue) : parameterValue;
        this.store(this.parameters, parameterName, value);
      } catch (error) {
        console.error('error:', parameter?.parameterName, parameter?.parameterValue, (error as Error).message);
      }
    }
  }

  private store(values: Map<string, unknown>, key: string, value: unknown): void {
    if (isBrokenList(key, value)) console.error('error:', key, value, 'is no list');
    else values.set(key, value);
  }

  /** The feature number can be longer than the 32 bits on which "&" works. */
  hasFeature(bit?: number): boolean {
    return (wholeNumber(this.get('feature')) & wholeNumber(bit)) !== 0n;
  }

  parts(): HousePart[] {
    return houseParts();
  }
}

function wholeNumber(value: unknown): bigint {
  const number = Math.trunc(Number(value ?? 0));
  return BigInt(Number.isFinite(number) ? number : 0);
}
