/*
 * Checks how a block of the filter gathers picks and how it hands a late list to its open tree.
 * `blockWith` builds the component without rendering it and gives it a stub navigator, so a test
 * plays the user: it calls `open()`, then sends a path through `answer` or completes it. What the
 * block emits gathers in `told`, as the path names of its chips.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import type { TreeItem, TreeSelection } from '@app/widgets/tree/select-ctrl';
import { MaterialAcceptanceScreenComponent } from './material-acceptance-screen.component';

const [steel, bar, wire] = ['钢材', '钢筋', '钢丝'].map((name, id) => ({ id, name }));

function blockWith(list: TreeItem[]) {
  new VelmorEvent();
  let tree = { answer: new Subject<TreeSelection>(), selectedNode: [] as TreeSelection };
  const modal = (_: unknown, { selectedNode }: typeof tree) => (tree = { answer: new Subject(), selectedNode }).answer;
  TestBed.configureTestingModule({ providers: [{ provide: Navigator, useValue: { modal } }] });
  const block = TestBed.runInInjectionContext(() => new MaterialAcceptanceScreenComponent());
  block.data = { label: '材料选择', list };
  const told: unknown[] = [];
  block.selectComplelted.subscribe((chips) => told.push(chips?.map(({ allName }) => allName)));
  // The comma runs `selectNode` first, so the tree returned is the one that `modal` has just
  // stored.
  const open = () => (block.selectNode(), tree);
  return { block, told, open };
}

afterEach(() => vi.useRealTimers());

it('adds picks up, each once, and keeps nothing of a tree that was cancelled', () => {
  const { block, told, open } = blockWith([steel]);
  for (const leaf of [bar, wire, bar]) open().answer.next([[steel], [leaf]]);
  const cancelled = open();
  // Swaps bar for wire in the path this tree was given. The last expectation still finds bar,
  // because the block handed out a copy.
  cancelled.selectedNode[1].splice(0, 1, wire);
  cancelled.answer.complete();
  block.clearItem(bar);

  // The second bar and the cancelled tree add no chip but still report, hence `both` three times.
  const both = ['钢材钢筋', '钢材钢丝'];
  expect(told).toEqual([['钢材钢筋'], both, both, both, ['钢材钢丝']]);
  expect(open().selectedNode).toEqual([[steel], [bar]]);
});

it.each([
  ['an open tree', 1200, false, 1],
  ['no tree after five seconds', 5100, false, 0],
  ["no tree that was opened after the block's own had closed", 1200, true, 0],
])('hands a late list to %s', (_, delay, isClosed, times) => {
  vi.useFakeTimers();
  const { block, open } = blockWith([]);
  const heard = vi.fn();
  Velmor.events.on('selectTreeModal:init', heard, block);
  const tree = open();
  // Completing the answer also ends the looks that were added to its subscription.
  if (isClosed) tree.answer.complete();
  // At 1200 ms the looks at 500 and 1000 have found nothing and the one at 1500 succeeds; by 5100
  // all ten are spent.
  vi.advanceTimersByTime(delay);
  block.data!.list = [steel];
  vi.advanceTimersByTime(5000);
  expect(heard).toHaveBeenCalledTimes(times);
});
