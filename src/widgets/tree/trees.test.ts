/*
 * Checks the column tree, the popups and the tree of marked branches by the ids in their open
 * columns and selections. The column tests mostly go through `show`, which renders a tree and
 * returns a `tap` that clicks by visible name. The popups and the marked tree are driven by their
 * methods instead. Where the moment of an answer matters, a `Subject` stands in for the children's
 * source, so the test decides when they arrive.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Subject, of } from 'rxjs';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import { CascadeSelectService } from './cascade-select.component';
import type { SelectCtrl, TreeItem, TreeSelection } from './select-ctrl';
import { SelectNewTreeComponent } from './select-new-tree.component';
import { SelectTreeComponent } from './select-tree.component';
import { SimpleSelectTreeComponent } from './simple-select-tree.component';

new VelmorEvent();

/**
 * Builds new records on each call, so that one test's changes don't reach the next. A1 to A3 have
 * empty `children` and B1 has none at all, which covers both forms of a leaf.
 */
const roots = (): TreeItem[] => [
  { id: 'A', name: 'A', children: ['A1', 'A2', 'A3'].map((id) => ({ id, name: id, children: [] })) },
  { id: 'B', name: 'B', children: [{ id: 'B1', name: 'B1' }] },
];

/** Has no selection at first. */
@Component({
  imports: [SelectTreeComponent],
  template: '<select-tree [nodes]="nodes" [(selected)]="selected" [ctrl]="ctrl" />',
})
class TreePage {
  nodes = roots();
  /**
   * Left undefined, so the first tap makes the page adopt the tree's own array through the two-way
   * binding.
   */
  selected?: TreeSelection;
  ctrl: SelectCtrl = {};
}

/**
 * One string for each column: `[[A, B], [B1]]` becomes `['A B', 'B1']`, and an emptied column
 * becomes `''`.
 */
const ids = (lists: TreeItem[][]) => lists.map((list) => list.map(({ id }) => id).join(' '));

async function show(ctrl: SelectCtrl, selected?: TreeSelection, nodes = roots()) {
  const fixture = TestBed.createComponent(SelectTreeComponent);
  fixture.componentRef.setInput('nodes', nodes);
  fixture.componentRef.setInput('selected', selected);
  fixture.componentRef.setInput('ctrl', ctrl);
  const reported = vi.fn();
  // Has to subscribe before the first drawing, because a selection set from outside is reported in
  // a microtask right after it.
  fixture.componentInstance.selectedChange.subscribe(reported);
  fixture.detectChanges();
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const tap = (...names: string[]) => {
    for (const name of names) {
      // A name that no button carries ends the test with an error here.
      [...element.querySelectorAll('button')].find((button) => button.textContent!.trim() === name)!.click();
      // Draws after each click, since the next name may stand in a column that this click has
      // opened.
      fixture.detectChanges();
    }
  };
  return { tree: fixture.componentInstance, tap, reported };
}

describe('tree in columns', () => {
  it('opens the branch that is tapped and forgets the others', async () => {
    const { tree, tap } = await show({});
    tap('A', 'A1');
    expect(ids(tree.selected)).toEqual(['A', 'A1']);
    tap('B');
    expect(ids(tree.selected)).toEqual(['B']);
    expect(ids(tree.lists)).toEqual(['A B', 'B1']);
  });

  it('keeps several picks in the order of their column', async () => {
    const { tree, tap } = await show({ isMultiple: (column) => column[0].id === 'A1' });
    // A3, A1 and A2 are picked, then the second tap on A1 takes it out. A2 and A3 remain, in
    // column order and not in the order of the taps.
    tap('A', 'A3', 'A1', 'A2', 'A1');
    expect(ids(tree.selected)).toEqual(['A', 'A2 A3']);
  });

  it('opens the way to a selection of copies, reports it, and takes the copy out again', async () => {
    // These records share only their ids with the nodes, so the path has to be found by id.
    const selected = [[{ id: 'A' }], [{ id: 'A2' }]];
    const { tree, tap, reported } = await show({ isMultiple: (column) => column[0].id === 'A1' }, selected);
    expect(ids(tree.lists)).toEqual(['A B', 'A1 A2 A3']);
    expect(reported).toHaveBeenCalledWith(selected);
    // Unpicks A2 although the selection holds another object with that id. Its column stays in the
    // selection as an empty list, hence the `''`.
    tap('A2');
    expect(ids(tree.selected)).toEqual(['A', '']);
  });

  it('drops children that arrive after a newer tap', async () => {
    const answers: Record<string, Subject<TreeItem[]>> = { A: new Subject(), B: new Subject() };
    const { tree, tap } = await show({ getChildren: ({ id }) => answers[id] });
    tap('A', 'B');
    // B answers first and A, tapped earlier, answers last. Without a check for the newest tap, A1
    // would take the place of B1.
    answers['B'].next([{ id: 'B1' }]);
    answers['A'].next([{ id: 'A1' }]);
    expect(ids(tree.lists)).toEqual(['A B', 'B1']);
  });

  it('waits for the children of a tap whose selection the page takes over', () => {
    const answer = new Subject<TreeItem[]>();
    const fixture = TestBed.createComponent(TreePage);
    fixture.componentInstance.ctrl = { getChildren: () => answer };
    fixture.detectChanges();
    const tree: SelectTreeComponent = fixture.debugElement.query(By.directive(SelectTreeComponent)).componentInstance;
    fixture.nativeElement.querySelector('select-tree button').click();
    // Hands the tree its own array back while the children are still pending. The setter finds it
    // the same, so `taps` isn't raised and the answer below still counts.
    fixture.detectChanges();
    answer.next([{ id: 'A1' }]);
    expect(ids(tree.lists)).toEqual(['A B', 'A1']);
  });

  it('opens the way to a selection as soon as it has the nodes', () => {
    const fixture = TestBed.createComponent(SelectTreeComponent);
    fixture.componentRef.setInput('ctrl', {});
    fixture.componentRef.setInput('selected', [[{ id: 'A' }], [{ id: 'A2' }]]);
    fixture.detectChanges();
    // The selection came before there was a first column, so no path could open. New nodes must
    // start the walk again though the selection hasn't changed.
    fixture.componentRef.setInput('nodes', roots());
    fixture.detectChanges();
    expect(ids(fixture.componentInstance.lists)).toEqual(['A B', 'A1 A2 A3']);
  });

  it('asks on the way to a selection for children that the nodes do not hold', async () => {
    // Adds a 2 to the id of the parent: A leads to A2, and A2 to A22. The walk ends there because
    // the selection has no fourth list.
    const ctrl = { getChildren: ({ id }: TreeItem) => of([{ id: `${id}2` }]) };
    const { tree } = await show(ctrl, [[{ id: 'A' }], [{ id: 'A2' }], [{ id: 'A22' }]], [{ id: 'A' }]);
    expect(ids(tree.lists)).toEqual(['A', 'A2', 'A22']);
  });

  it('chooses by event what is not disabled', async () => {
    const nodes = [
      { id: 7, name: 'seven' },
      { id: 8, name: 'eight' },
    ];
    const { tree } = await show({ isDisabled: ({ id }) => id === 8 }, undefined, nodes);
    // The id comes as text while the record holds the number 7, so the match has to be loose. The
    // second event finds its item disabled and changes nothing.
    Velmor.events.emit('select-item:select', { id: '7' });
    Velmor.events.emit('select-item:select', { id: 8 });
    expect(ids(tree.selected)).toEqual(['7']);
  });
});

describe('tree popups', () => {
  it('work on copies, open along the selection and answer once', () => {
    // Needs no rendering, since `open` and `submit` only work on fields and a `Subject`.
    const popup = new SimpleSelectTreeComponent();
    const nodes = roots();
    const first = { next: vi.fn(), complete: vi.fn() };
    popup.open(nodes, [], [], '选择位置').subscribe(first);
    const answers: unknown[] = [];
    // Opening again completes the first caller's answer without a value. The empty `lists` asks
    // for columns along the selection: A opens its children, and A1 adds no column because its own
    // are empty.
    popup.open(nodes, [], [[nodes[0]], [{ id: 'A1' }]]).subscribe((answer) => answers.push(answer));
    expect(first.complete).toHaveBeenCalled();
    expect(popup.header).toBe('选择位置');
    expect(ids(popup.lists)).toEqual(['A B', 'A1 A2 A3']);
    expect(popup.lists[0][0]).not.toBe(nodes[0]);

    popup.submit();
    // The first answer has completed the `Subject`, so this one reaches nobody.
    popup.submit();
    expect(answers).toEqual([{ lists: popup.lists, nodes: popup.nodes, selected: popup.selected }]);
    expect(popup.display).toBe(false);
  });

  it('stay open while the page refuses', () => {
    const popup = new CascadeSelectService();
    let isAllowed = false;
    const next = vi.fn();
    // The function reads `isAllowed` when it is called, so the same opening can be refused first
    // and allowed later.
    popup.open(roots(), [], [], '', {}, () => of(isAllowed)).subscribe(next);
    popup.submit();
    expect([popup.display, next.mock.calls.length]).toEqual([true, 0]);
    isAllowed = true;
    popup.submit();
    expect([popup.display, next.mock.calls.length]).toEqual([false, 1]);
  });
});

describe('tree of marked branches', () => {
  it('drops the whole branch of an item that is unpicked', () => {
    const nodes = roots() as (TreeItem & { selected?: boolean })[];
    const [a, b] = nodes;
    const tree = TestBed.createComponent(SelectNewTreeComponent).componentInstance;
    tree.ctrl = {
      canSelect: () => true,
      isMultiple: () => true,
      // Only a marked item yields children, so unpicking A leaves nothing to show beside the first
      // column.
      getChildren: (item) => of(item.selected ? item.children : []),
    };
    tree.lists = [nodes];
    tree.toggle(0, a);
    tree.change(1, a.children![1]);
    tree.toggle(0, b);
    // Returns from B to A, whose column must come back with A2 still picked.
    tree.change(0, a);
    expect(ids(tree.lists)).toEqual(['A B', 'A1 A2 A3']);
    expect(tree.isSelected(1, a.children![1])).toBe(true);

    tree.toggle(0, a);
    expect(ids(tree.lists)).toEqual(['A B']);
    // The marks sit on the records themselves. The text of A includes its children, so one check
    // covers the whole branch.
    expect(JSON.stringify(a)).not.toContain('true');
    expect(b.selected).toBe(true);
  });
});
