/*
 * Shows the title, the time and the marked-up content of whatever object it is given. Line breaks
 * in the content are kept by the pre-line style, and long words wrap anywhere.
 */
import { DatePipe } from '@angular/common';
import { Component, Input } from '@angular/core';
import { SimpleMarkupPipe } from '../simple-markup.pipe';

/** A message in full. */
@Component({
  selector: 'message-text',
  imports: [DatePipe, SimpleMarkupPipe],
  template: `
    <h2>{{ of.title }}</h2>
    <time>{{ of.creationTime | date: 'yyyy-MM-dd HH:mm' }}</time>
    <div [innerHTML]="of.content | simpleMarkup"></div>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--gap);
      background: var(--surface);
      overflow-wrap: anywhere;
    }
    h2 {
      margin: 0 0 4px;
      font-size: 19px;
      font-weight: 600;
    }
    time {
      color: var(--text-soft);
      font-size: 14px;
    }
    div {
      margin-top: 12px;
      font-size: 16px;
      line-height: 26px;
      white-space: pre-line;
    }
  `,
})
export class MessageText {
  /**
   * Loosely typed, so that a push message fits as well as a notice put together from its task and
   * its message.
   */
  @Input({ required: true }) of!: { title?: string; content?: string; creationTime?: string };
}
