/*
 * A table of dialogs, where each entry joins a page with a function that turns the caller's
 * parameters into the page's fields. Several entries share one page and differ in those fields and
 * their defaults: an empty title becomes 详情内容 for RemarkInputPage, but stays empty for
 * TextEntryModalPage.
 */
import type { ModalOptions } from '@app/core/navigator';
import { modal } from '../picker/named-picker';
import type { Notice } from './notice.page';
import type { RoomCell, RoomState } from './room-chooser.page';

/**
 * Functions, so that a page's code is loaded when it is asked for and not with this table.
 */
const textPage = () => import('./text-input.page');
const noticePage = () => import('./notice.page');
const roomPage = () => import('./room-chooser.page');

const card: ModalOptions = { cssClass: 'see-through' };

/** Short exchanges with the user. */
export const dialogPickers = {
  DescriptionInputPage: modal(textPage, ({ des = '' }: { des?: string }) => ({ text: des })),
  TextEntryModalPage: modal(textPage, ({ title = '内容' }: { title?: string }) => ({ title })),
  RemarkInputPage: modal(textPage, ({ remak = '', title }: { remak?: string; title?: string }) => ({
    text: remak,
    title: title || '详情内容',
  })),
  DataPopupPage: modal(noticePage, (params: { data: Notice[]; heading?: string }) => params, card),
  PromptModalPage: modal(noticePage, ({ data }: { data: Notice[] }) => ({ data }), card),
  RoomChooserComponent: modal(roomPage, (params: { rooms: RoomCell[][]; legend: RoomState[] }) => params, card),
};
