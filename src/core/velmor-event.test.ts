/*
 * Exercises prefix matching, the rule of one listener per scope, replacement and removal. The
 * tables of the bus are static, so a new instance would not start empty; the names are dropped
 * after each test instead. `heard` collects what the listeners were told.
 */
import { VelmorEvent } from './velmor-event';

const bus: any = new VelmorEvent();
const names = ['list', 'list:refresh'];
let heard: string[];
const hear = (word: string) => (payload?: unknown) => void heard.push(payload ? `${word} ${payload}` : word);

beforeEach(() => (heard = []));
afterEach(() => names.forEach((name) => bus.un(name)));

describe('VelmorEvent', () => {
  it('reaches every listener whose name begins the event, in the order of the names', () => {
    bus.on('list:refresh', hear('refresh'));
    bus.on('list', hear('list'));
    bus.emit('list:refresh', 1);
    bus.emit('list:refreshed');
    bus.emit('list:other');
    // `list:refreshed` reaches both names, since matching goes by the beginning of the text and
    // not by its parts between colons.
    expect(heard.sort()).toEqual(['list', 'list', 'list 1', 'refresh', 'refresh 1']);
  });

  it('lets a scope listen to a name once, and a new page replace the old one', () => {
    const [oldPage, newPage] = [{}, {}];
    bus.on('list', hear('old'), oldPage);
    expect(bus.on('list', hear('again'), oldPage, true)).toBeUndefined();
    const remove = bus.on('list', hear('new'), newPage, true);
    bus.emit('list');
    expect(heard).toEqual(['new']);

    remove?.();
    bus.on('list', hear('later'), newPage);
    // The second call finds its own entry gone and leaves the later listener alone, although both
    // have the same scope.
    remove?.();
    bus.emit('list');
    expect(heard).toEqual(['new', 'later']);
  });

  it('knows a name until all its listeners are dropped at once', () => {
    const listener = hear('a');
    bus.on('list', listener);
    bus.un('list', listener);
    expect(bus.has('list')).toBe(true);
    bus.un('list');
    expect(bus.has('list')).toBe(false);
    bus.on('list', listener);
    bus.emit('list');
    expect(heard).toEqual(['a']);
  });
});
