/*
 * Checks `withoutTimes` and `timeLine` under both values of `new-remark`, which decides the word
 * that marks a time line.
 */
import { AppConfig } from '@app/core/app-config';
import { Velmor } from '@app/core/velmor';
import { timeLine, withoutTimes } from './photo-remark';

// In the fourth case 08:30 goes as the first clock time, and 10:00 stays because `hadClock` is
// then set.
it.each([
  [false, '外墙 渗漏 08:30', '外墙 渗漏'],
  [false, '外墙 上传时间:2026-05-20 09:30:15\r\n渗漏  上传时间:2026-05-21 10:00', '外墙 渗漏'],
  [false, '外墙 8:30 上传时间:2026-05-20 09:30:15', '外墙'],
  [false, '08:30 检查 10:00 复查', '检查 10:00 复查'],
  [false, '时间:2026-05-20', '时间:2026-05-20'],
  [true, '外墙 时间:2026-05-20 09:30:15 上传时间:2026-05-20', '外墙'],
  [false, ' ', ''],
])('keeps the words of a remark (%s, %s)', (isNew, text, words) => {
  Velmor.config = new AppConfig();
  Velmor.config.set({ 'new-remark': isNew });
  expect(withoutTimes(text).split('\r\n').join(' ')).toBe(words);
});

it.each([
  [true, '时间:2026-05-20 09:30:15'],
  [false, '上传时间:2026-06-01 08:00:00'],
])('gives a photo from the album no time of taking that is not its own (%s)', (isNew, line) => {
  // The older wording prints the present time, so the clock must stand still.
  vi.useFakeTimers({ now: new Date('2026-06-01T08:00:00') });
  Velmor.config = new AppConfig();
  Velmor.config.set({ 'new-remark': isNew });
  expect(timeLine({ creationTime: new Date('2026-05-20T09:30:15') })).toBe(line);
  vi.useRealTimers();
});
