// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { SimpleMarkupPipe } from './simple-markup.pipe';

// Attributes are dropped, a script goes with its content, a link keeps its text, and escaped
// markup stays text. Null gives an empty string.
test.each([
  ['<p onclick="x()">甲<b style="top:0">乙</b><br>丙</p>', '<div>甲<b>乙</b><br>丙</div>'],
  ['甲<script>x()</script><img src="//a" onerror="x()"><a href="//a">乙</a>', '甲乙'],
  ['间距 < 5 &lt;img src=a&gt;', '间距 &lt; 5 &lt;img src=a>'],
  [null, ''],
])('%s is shown as %s', (markup, shown) => expect(new SimpleMarkupPipe().transform(markup)).toBe(shown));
