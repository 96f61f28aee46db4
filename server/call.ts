import type { FastifyReply, FastifyRequest } from 'fastify';
import { Refusal } from './refusal';
import type { Site } from './site';
import { people, tokenOf, type Person } from './site/base/people';

/** Marks what the relay or the proxy asks for. */
export const relayed = 'x-relayed';

/** What a handler knows beside its arguments. */
export class Call {
  /** The signed-in user; what needs no login has none. */
  user!: Person;

  constructor(
    readonly site: Site,
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
  ) {}

  /** Refuses whoever has not signed in. */
  authenticate(): void {
    const token = this.request.headers.authorization?.replace('Bearer ', '');
    const [user] = this.site.get(people).all((person) => person.userName && tokenOf(person) === token);
    if (!user) throw new Refusal(401, '请重新登录');
    this.user = user;
  }

  /** The address under which the caller reaches this server. */
  get origin(): string {
    return `${this.request.protocol}://${this.request.host}`;
  }

  /** The enterprise of the document server that the relay asks. */
  get server(): string | undefined {
    return this.request.headers[relayed] as string | undefined;
  }

  /** What this server answers at another address, as the relay and the proxy ask for it. */
  async forward(method: 'GET' | 'POST', url: string, body?: object, server = 'outside'): Promise<any> {
    const { authorization = '', host } = this.request.headers;
    const headers = { authorization, host, [relayed]: server };
    const answer = await this.request.server.inject({ method, url, payload: body, headers });
    if (answer.statusCode >= 400) throw new Refusal(answer.statusCode, answer.json().msg);
    return answer.json();
  }
}
