import type { Observable } from 'rxjs';
import type { NamedArguments } from '../src/api/client';
import type { clients } from '../src/api/clients';
import type { Operation, OperationArgument } from '../src/api/operation';
import type { Call } from './call';

/** What a handler is given: each argument under its name on the wire, as text, and the body as parsed. */
type Values<Argument extends OperationArgument> = {
  [One in Argument as One['name']]: One['kind'] extends 'path'
    ? string
    : One['kind'] extends 'body'
      ? any
      : string | undefined;
};

type Handler<Argument extends OperationArgument, Answer = unknown> = (
  values: Values<Argument>,
  call: Call,
) => Answer | Promise<Answer>;

type OperationHandler<Line, Method> =
  Line extends Operation<infer Argument>
    ? Method extends (...values: any[]) => Observable<infer Answer>
      ? Handler<Argument, Answer>
      : never
    : never;

type ClientHandlers<Member extends string, Client> = Client extends {
  new (...values: any[]): infer Methods;
  operations: infer Operations;
}
  ? {
      [Name in keyof Operations & keyof Methods & string as `${Member}.${Name}`]?: OperationHandler<
        Operations[Name],
        Methods[Name]
      >;
    }
  : never;

type All<Union> = (Union extends unknown ? (one: Union) => void : never) extends (all: infer Every) => void
  ? Every
  : never;

export type Handlers = All<
  { [Member in keyof typeof clients]: ClientHandlers<Member, (typeof clients)[Member]> }[keyof typeof clients]
>;

/** Handlers of the app's own server, each named after its operation: `'regions.query'`. */
export function answers(handlers: Handlers): Handlers {
  return handlers;
}

type OutsideHandlers<Line extends string> = { [One in Line]: Handler<NamedArguments<'', One>> };

/**
 * Handlers of the servers behind the relay and the proxy, each named by the line that it answers:
 * `'GET /api/v2/enterprise/{server}/teams?key'`.
 */
export function outsideAnswers<const Line extends string>(handlers: OutsideHandlers<Line>): OutsideHandlers<Line> {
  return handlers;
}
