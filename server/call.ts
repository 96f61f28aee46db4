import type { FastifyReply, FastifyRequest } from 'fastify';
import { Refusal } from './refusal';
import type { Site } from './site';
import { users, type User } from './site/users';

/** What a handler knows beside its arguments. */
export class Call {
  constructor(
    readonly site: Site,
    readonly request: FastifyRequest,
    readonly reply: FastifyReply,
  ) {}

  /** The address under which the caller reaches this server. */
  get origin(): string {
    return `${this.request.protocol}://${this.request.host}`;
  }

  /** The signed-in user. */
  get user(): User {
    const token = this.request.headers.authorization?.replace(/^Bearer /, '');
    const user = token && this.site.get(users).all((one) => one.token === token)[0];
    if (!user) throw new Refusal(401, '请重新登录');
    return user;
  }

  /** Answers what this server answers at another address, as the relay and the proxy do. */
  async forward(method: 'GET' | 'POST', address: string, body?: unknown): Promise<unknown> {
    const { authorization, host } = this.request.headers;
    const answer = await this.request.server.inject({
      method,
      url: address,
      headers: { ...(authorization && { authorization }), host },
      payload: body as object,
    });
    if (answer.statusCode >= 400) throw new Refusal(answer.statusCode, answer.json().msg);
    return answer.json();
  }
}
