/*
 * Pins down the search by initials and the pipe built on it. The first part asks the service
 * directly, with characters of one and of several readings. The second checks which records the
 * pipe returns and also the `hidden` marks that it writes on their children.
 */
import { TestBed } from '@angular/core/testing';
import { PinyinService } from './pinyin.service';
import { SearchFilterPipe } from './search-filter.pipe';

const pinyin = new PinyinService();

describe('search by pinyin initials', () => {
  // '丁' has several readings, so both 'zs' and 'ds' find '丁三'. 'zs' misses '三丁' because Z first
  // fits at place 1, where two letters no longer have room. The query is put in capitals but the
  // text is not, hence 'abc' fails and 'ABC' passes.
  it.each([
    ['张三', 'zs', true],
    ['东单元', 'ddy', true],
    ['丁三', 'zs', true],
    ['丁三', 'ds', true],
    ['万一', 'my', true],
    ['三丁', 'zs', false],
    ['三', 'sy', false],
    ['1号楼', '1h', true],
    ['abc', 'a', false],
    ['ABC', 'a', true],
    ['', 's', false],
    ['', '', true],
  ])('%s by %s: %s', (text, query, isFound) => expect(pinyin.isIn(text, query)).toBe(isFound));

  it('knows each character by its code', () => {
    // '一' is the first character of the table, so it would show a shift by one place.
    expect(Array.from('一七三下东丝丂', (character) => pinyin.makeCh(character)).join('')).toBe('YQSXDSY');
    expect(Array.from('单哦啊龟', (character) => pinyin.makeCh(character))).toEqual(['SDC', 'WOE', 'A', 'QJG']);
  });
});

describe('SearchFilterPipe', () => {
  // The pipe calls `inject` in a field, which works only inside an injection context.
  const pipe = TestBed.runInInjectionContext(() => new SearchFilterPipe());
  // A function, because the pipe changes `hidden` on the records: each test needs its own.
  const buildings = () => [
    {
      name: '一号楼',
      children: [
        { name: '东单元', hidden: false },
        { name: '西单元', hidden: false },
      ],
    },
    { name: '二号楼', children: [{ name: '南单元', hidden: false }] },
    { name: '地下室', children: [] },
    { name: '' },
  ];
  const hidden = (list: ReturnType<typeof buildings>) => list.map((b) => b.children?.map((child) => child.hidden));

  it('keeps the parent of a child that is found and hides the other children', () => {
    const list = buildings();
    expect(pipe.transform(list, 'ddy')).toEqual([list[0]]);
    expect(hidden(list)[0]).toEqual([false, true]);

    // Without a text the very same array comes back, and the marks of the search before are
    // cleared.
    expect(pipe.transform(list, '')).toBe(list);
    expect(hidden(list)[0]).toEqual([false, false]);
  });

  it('shows all children of a record that is found by itself', () => {
    const list = buildings();
    expect(pipe.transform(list, '一号')).toEqual([list[0]]);
    // '一号' fits no child, so all are marked first; those of '一号楼' are shown again since it is
    // found itself. '二号楼' is not found and keeps its mark.
    expect(hidden(list)).toEqual([[false, false], [true], [], undefined]);
  });

  it('looks only at the fields it is given and keeps the first matches', () => {
    const people = Array.from({ length: 5 }, (_, id) => ({ id, name: '李四', aliasName: id ? '张三' : '' }));
    // Person 0 has an empty alias and is passed over, so the limit of 2 ends at 1 and 2.
    expect(pipe.transform(people, 'zs', ['aliasName'], 2).map(({ id }) => id)).toEqual([1, 2]);
    expect(pipe.transform(people, 'zs')).toEqual([]);
    expect(pipe.transform(people, '', undefined, 3)).toHaveLength(3);
    expect(pipe.transform(undefined, 'zs')).toEqual([]);
  });
});
