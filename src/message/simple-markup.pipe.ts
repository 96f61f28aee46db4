import { Pipe, type PipeTransform } from '@angular/core';

const KEPT = new Set('b strong i em u br div ul ol li'.split(' '));
const DROPPED = new Set('script style template iframe object svg math'.split(' '));
const BLOCKS = /^(p|h\d|tr|blockquote)$/;

/** Keeps the emphasis and the lines of outside markup. Nothing is left that runs, loads or leads out of the app. */
@Pipe({ name: 'simpleMarkup' })
export class SimpleMarkupPipe implements PipeTransform {
  transform(markup?: string | null): string {
    return inside(new DOMParser().parseFromString(markup ?? '', 'text/html').body);
  }
}

const inside = (parent: Node): string => Array.from(parent.childNodes, simplified).join('');

function simplified(node: Node): string {
  if (node.nodeType === node.TEXT_NODE) return node.textContent!.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
  const name = node.nodeName.toLowerCase().replace(BLOCKS, 'div');
  if (DROPPED.has(name)) return '';
  if (name === 'br') return '<br>';
  return KEPT.has(name) ? `<${name}>${inside(node)}</${name}>` : inside(node);
}
