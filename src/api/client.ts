/*
 * Builds REST client classes from short text lines, one line per operation. The types take a line
 * apart at compile time to work out the arguments of its method, while `readOperation` reads the
 * same line at run time. `client` puts a method on the class for each line, and each method passes
 * its values to `send`, which sorts them by kind and makes the request. Values are matched by
 * position, so the types and `readOperation` must agree on the order of arguments.
 */
import type { Observable } from 'rxjs';
import { ApiClientBase, type RequestOptions } from '../core/connection/api-client-base';
import type { ApiConnection } from '../core/connection/api-connection';
import type { AppContext } from '../core/velmor';
import { readOperation, type Operation } from './operation';

/** Makes an editor show the name that a value travels under; no value is of this type. */
interface Labelled<Name extends string> {
  readonly [wireName]: Name;
}
/**
 * Declared for the compiler alone; there is no such symbol at run time.
 */
declare const wireName: unique symbol;

export type PathArgument<Name extends string> = string | number | Labelled<Name>;
/**
 * A list is sent as one value joined by commas, so `['a', 'b']` travels as `a,b`.
 */
export type QueryArgument<Name extends string> =
  string | number | boolean | readonly (string | number)[] | null | undefined | Labelled<Name>;
export type Body = object | string | number | boolean | null | undefined;

/**
 * Cuts a text at the first separator and leaves it whole if there is none.
 */
type Before<Text extends string, Separator extends string> = Text extends `${infer Head}${Separator}${string}`
  ? Head
  : Text;

/**
 * Collects one required argument per placeholder, from left to right: `regions/{a}/members/{b}`
 * gives two.
 */
type PathArguments<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? [PathArgument<Name>, ...PathArguments<Rest>]
  : [];

/**
 * Splits at `&` and makes each argument optional, so trailing ones can be left out of a call.
 */
type QueryArguments<Names extends string> = Names extends `${infer Name}&${infer Rest}`
  ? [QueryArgument<Name>?, ...QueryArguments<Rest>]
  : [QueryArgument<Names>?];

type FormArguments<Names extends string> = Names extends `${infer Name} ${infer Rest}`
  ? [QueryArgument<Name>?, ...FormArguments<Rest>]
  : [QueryArgument<Names>?];

/**
 * `form(a b)` gives one optional argument per field; other content gives a single optional body.
 */
type ContentArguments<Content extends string> = Content extends `form(${infer Names})` ? FormArguments<Names> : [Body?];

type AddressArguments<Address extends string> = Address extends `${infer Path}?${infer Query}`
  ? [...PathArguments<Path>, ...QueryArguments<Query>]
  : PathArguments<Address>;

/**
 * Takes the arguments in the order written after ` <- `, where a word in braces is a path
 * argument, `body` is the body and the rest are query arguments. An optional argument in front of
 * a path argument has to be passed, since TypeScript allows no gap before a required element.
 */
type OrderedArguments<Order extends string> = Order extends `${infer Word} ${infer Rest}`
  ? [...OrderedArgument<Word>, ...OrderedArguments<Rest>]
  : OrderedArgument<Order>;

type OrderedArgument<Word extends string> = Word extends `{${infer Name}}`
  ? [PathArgument<Name>]
  : Word extends 'body'
    ? [Body?]
    : [QueryArgument<Word>?];

/**
 * An explicit order replaces the derived one completely, so it must also name the placeholders of
 * the base path. Otherwise the order is path, query, then content.
 */
type LineArguments<BasePath extends string, Request extends string> = Request extends `${string} <- ${infer Order}`
  ? OrderedArguments<Order>
  : Request extends `${infer Address} + ${infer Content}`
    ? [...AddressArguments<`${BasePath}${Address}`>, ...ContentArguments<Content>]
    : AddressArguments<`${BasePath}${Request}`>;

/**
 * What follows ` | ` in a line has no part in the arguments. The request options come last, where
 * `send` looks for them.
 */
export type OperationArguments<BasePath extends string, Line extends string> = [
  ...LineArguments<BasePath, Before<Line, ' | '>>,
  RequestOptions?,
];

/**
 * The conditional spreads over a union, so the names `a` and `b` give two separate records and not
 * one with a mixed name. With no names it gives `never`, which vanishes from the union.
 */
type Named<Kind, Names> = Names extends string ? { kind: Kind; name: Names } : never;

type Words<Text extends string, Separator extends string> = Text extends `${infer Head}${Separator}${infer Rest}`
  ? Head | Words<Rest, Separator>
  : Text;

type PathNames<Path extends string> = Path extends `${string}{${infer Name}}${infer Rest}`
  ? Name | PathNames<Rest>
  : never;

type AddressNames<Address extends string> = Address extends `${infer Path}?${infer Query}`
  ? Named<'path', PathNames<Path>> | Named<'query', Words<Query, '&'>>
  : Named<'path', PathNames<Address>>;

type CallNames<Call extends string> = Call extends `${infer Address} + ${infer Content}`
  ? | AddressNames<Address>
    | (Content extends `form(${infer Names})` ? Named<'form', Words<Names, ' '>> : Named<'body', 'body'>)
  : AddressNames<Call>;

/** The arguments of a line by name, for whoever answers the operation. */
export type NamedArguments<
  BasePath extends string,
  Line extends string,
> = CallNames<`${BasePath}${Before<Before<Line, ' | '>, ' <- '>}`>;

type Lines = Record<string, string>;

/**
 * Operations without an entry in `Answers` give `unknown`, so callers must narrow the answer
 * themselves.
 */
export type Client<BasePath extends string, Operations extends Lines, Answers> = ApiClientBase & {
  [Name in keyof Operations]: (
    ...args: OperationArguments<BasePath, Operations[Name]>
  ) => Observable<Name extends keyof Answers ? Answers[Name] : unknown>;
};

export interface ClientClass<BasePath extends string, Operations extends Lines, Answers> {
  new (velmor: AppContext, connection: ApiConnection): Client<BasePath, Operations, Answers>;
  readonly operations: {
    readonly [Name in keyof Operations]: Operation<NamedArguments<BasePath, Operations[Name]>>;
  };
  /** Names the records that operations answer; the others answer `unknown`. */
  answering<Named extends { [Name in keyof Named]: Name extends keyof Operations ? unknown : never }>(): ClientClass<
    BasePath,
    Operations,
    Named
  >;
}

/**
 * Makes the class of one REST client from its operation lines. The name is given as a text,
 * since minifying changes a class's own.
 */
export function client<BasePath extends string, const Operations extends Lines>(
  className: string,
  basePath: BasePath,
  lines: Operations,
): ClientClass<BasePath, Operations, object> {
  // Each call of `client` declares a new class, so the static `operations` record is not shared
  // between clients.
  class GeneratedClient extends ApiClientBase {
    static readonly operations: Record<string, Operation> = {};
    /**
     * Changes the type alone: the same class comes back, and answers are not checked against the
     * named records.
     */
    static answering() {
      return this;
    }
  }
  for (const [name, line] of Object.entries(lines)) {
    const operation = readOperation(basePath, line);
    GeneratedClient.operations[name] = operation;
    // The methods sit on the prototype, so a line must not take the name of a member that `send`
    // uses, such as `url` or `request`.
    Object.defineProperty(GeneratedClient.prototype, name, {
      // A method and not an arrow function, because `this` has to be the client instance it is
      // called on.
      value(this: ApiClientBase, ...values: unknown[]) {
        return send(this, `${className}.${name}`, operation, values);
      },
    });
  }
  return GeneratedClient as unknown as ClientClass<BasePath, Operations, object>;
}

/** Path arguments that users type or scan: they may hold anything, and stay one segment of the path. */
const typedTexts = ['invoiceId', 'mobileNo'];

/**
 * Runs in full when the method is called, so a missing path argument throws at once and the
 * address is settled before anyone subscribes.
 */
function send(client: ApiClientBase, fullName: string, operation: Operation, values: unknown[]): Observable<unknown> {
  const path: Record<string, unknown> = {};
  // Where two arguments share a wire name, the later one given counts.
  const query = new Map<string, string>();
  // Pairs in a list keep the order of the fields, and a repeated name would be kept twice, unlike
  // in the query map.
  const form: [string, string][] = [];
  let body: unknown;
  operation.arguments.forEach(({ kind, name }, position) => {
    const value = values[position];
    if (kind === 'path') {
      client.checkParam(fullName, name, value);
      // Encoding turns `FH/24?#1%` into `FH%2F24%3F%231%25`, so its slash cannot split the path.
      // Other path values are passed on as they are.
      path[name] = typedTexts.includes(name) ? encodeURIComponent(String(value)) : value;
    } else if (kind === 'body') body = value;
    else if (kind === 'form' && value !== undefined) form.push([name, String(value ?? '')]);
    else if (kind === 'query' && !client.checkParamEmpty(value)) query.set(name, String(value));
  });
  // Decided by the operation and not by the values, so a form whose fields are all undefined still
  // goes out as a form, with an empty list.
  const isForm = operation.arguments.some(({ kind }) => kind === 'form');
  return client.request(
    operation.method,
    client.url(operation.path, path),
    {
      headers: isForm ? { 'Content-Type': 'application/x-www-form-urlencoded' } : client.getDefaultHeaders(),
      params: [...query],
      body: isForm ? form : body,
      responseType: 'text',
    },
    values[operation.arguments.length] as RequestOptions | undefined,
    operation.tip,
  );
}
