import { client } from '../../client';

export class IdentityCardApi extends client('IdentityCardApi', '/api/v2/identitycard', {
  identityCardGet: 'GET ?Identity',
  identityCardPost: 'POST + body',
  postCheckIDCard: 'POST /PostCheckIDCard?ParamDate&ParamIDCard',
}) {}
