import { client } from '../../client';
import type { Page } from '../system/page.model';
import type { MessageExtends, PushMessage } from './push.model';

export class PushApi extends client('PushApi', '/api/v2/push', {
  getMessages: 'GET /Message?Checked&Bid&BusinessType&Skip&Limit | 获取全部',
  getMessageExtendsById: 'GET /Message/getMessageExtendsById?id | 根据id获取消息扩展',
  patchMessageExtendsById: 'POST /Message/patchMessageExtendsById/patch?id + body | 修改消息扩展信息',
  getMessageById: 'GET /Message/{id}?bid',
  getMessageExtendsByTracateId: 'GET /Message/GetMessageExtendsByTracateId?tracateId',
  getSmsTemplate: 'GET /Message/SmsTemplate/{id}?enterpriseId',
  pathMessageExtendsStatus: 'POST /Message/PathMessageExtendsStatus?tracateId&status',
  querySmsTemplate: 'GET /Message/SmsTemplate?enterpriseId&modularName',
  getTemplate: 'GET /MessageTemplate?Skip&Limit',
  getTemplateById: 'GET /MessageTemplate/{id}',
  putTemplate: 'POST /MessageTemplate/{id}/put + body',
  checkMessage: 'POST /Message/{id}/check/put | 标记已读',
  checkMessage_1: 'POST /Message/check/put + body | 批量标记已读',
  deleteMessage: 'POST /Message/{id}/delete | 删除消息',
  deleteMessage_2: 'POST /Message/delete + body | 批量删除消息',
}).answering<{
  getMessages: Page<PushMessage>;
  getMessageExtendsById: MessageExtends | null;
}>() {}
