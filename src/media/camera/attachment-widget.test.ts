/*
 * Drives the image widget and the photo counter through a stub file source, a stub camera and fake
 * time, and checks what they list, tell and delete. A test creates a widget, which subscribes to
 * the Subject of its group, and then plays the server by pushing lists into that Subject, early,
 * late or repeatedly. The stubs live at module level and are shared by the tests, so the setup
 * before each test empties the answers and removals and makes the camera silent again.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, of, Subject, throwError } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { CANCELLED } from '@app/platform/files/choose-files';
import '@app/theme/icons';
import { PhotoService } from '../capture/photo.service';
import { AttachmentSources } from '../files/attachment-sources';
import { CameraPiclenComponent } from './camera-piclen.component';
import { ImagesCameraComponent } from './images-camera.component';

const photo = (id: string, group = 'a'): FileRecord => ({ id, uniqueId: id, group, name: `${id}.jpg`, url: '' });

/** Answers of the server by group, given when a test wants. */
let answers: Record<string, Subject<FileRecord[]>>;
const removed: string[] = [];
const changes = new Subject();
const source = {
  // One Subject serves every listing of a group, so two widgets on the same group hear the same
  // answer. A Subject replays nothing: a widget that lists again stays loading until the test
  // pushes another list.
  list: (group: string) => (answers[group] ??= new Subject()),
  add: (file: FileRecord) => of(file),
  // The id is recorded as soon as remove is called, and the synchronous answer lets the widget
  // finish the deletion within the same call.
  remove: ({ id }: FileRecord) => of(removed.push(id)),
  isFailed: () => false,
  viewerAddress: () => '',
};
const toast = vi.fn();
const photos = { isTaking: false, returned: '', getPhoto: vi.fn(), viewPhoto: vi.fn() };

beforeEach(() => {
  // A widget tells its host of a list 300 ms after the last answer, so tests must move the clock
  // themselves.
  vi.useFakeTimers();
  answers = {};
  removed.length = 0;
  toast.mockReset();
  // By default the camera opens and gives no answer, which suits tests that just count how often
  // it was opened.
  photos.getPhoto.mockReset().mockReturnValue(NEVER);
  Velmor.config = new AppConfig();
  TestBed.configureTestingModule({
    providers: [
      { provide: AttachmentSources, useValue: { changes, fileServer: () => source, local: () => source } },
      { provide: PhotoService, useValue: photos },
      { provide: Navigator, useValue: {} },
      { provide: Dialogs, useValue: { toast } },
      { provide: AuthService, useValue: { current: () => undefined } },
    ],
  });
});
afterEach(() => void vi.useRealTimers());

function widget<T extends object>(component: new () => T, inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(component);
  const set = (values: Record<string, unknown>) => {
    // Inputs set in one call reach the widget together in a single ngOnChanges, because change
    // detection runs after the loop.
    for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
  };
  set(inputs);
  return { shown: fixture.componentInstance, set };
}

it('never shows or deletes the photos of another record', () => {
  const { shown, set } = widget(ImagesCameraComponent, { group: 'a' });
  set({ group: 'b' });
  answers['b'].next([photo('b1', 'b')]);
  // The switch to b has unsubscribed from a, so this late answer must not replace b1.
  answers['a'].next([photo('a1')]);
  expect(shown.imgsContainer.map(({ id }) => id)).toEqual(['b1']);

  shown.playPhoto();
  // The fourth argument of viewPhoto is the delete callback. It holds the list and the source from
  // the moment the viewer opened, so index 0 still means b1 after the widget has moved on to a.
  const onDelete = photos.viewPhoto.mock.lastCall![3];
  set({ group: 'a' });
  expect(shown.imgsContainer).toEqual([]);
  onDelete(0);
  expect(removed).toEqual(['b1']);
});

it('loads no thumbnail again when a list comes with new signatures', () => {
  const { shown } = widget(ImagesCameraComponent, { group: 'a' });
  const signed = (id: string, qd: number) => ({ ...photo(id), url: `/api/v2/files/${id}/thumb?qd=${qd}` });
  answers['a'].next([signed('1', 1)]);
  answers['a'].next([signed('1', 2), signed('2', 2)]);
  // The last character tells which list an address came from: photo 1 keeps the address of the
  // first list, while photo 2 is new and brings its own.
  expect(shown.imgsContainer.map(({ url }) => url?.slice(-1))).toEqual(['1', '2']);
});

it('counts once for a burst of answers', () => {
  const { shown } = widget(ImagesCameraComponent, { group: 'a', isOnline: true });
  const counts: number[] = [];
  shown.imgsContLength.subscribe((count) => counts.push(count));
  answers['a'].next([]);
  // The first answer would be told at 300 ms. The second comes at 200 ms and restarts the wait, so
  // one count is emitted, at 500 ms.
  vi.advanceTimersByTime(200);
  answers['a'].next([photo('1'), { ...photo('2'), name: '图纸.pdf' }]);
  vi.advanceTimersByTime(1000);
  // The count covers the picture and the PDF, 1 + 1 = 2, although isOnline leaves just the picture
  // in the shown list.
  expect(counts).toEqual([2]);
  expect(shown.imgsContainer.length).toBe(1);
});

it('keeps a photo in the record for which it was taken', () => {
  const taken = new Subject<FileRecord>();
  photos.getPhoto.mockReturnValue(taken);
  const { shown, set } = widget(ImagesCameraComponent, { group: 'a', remark: '外墙 渗漏' });
  const add = vi.spyOn(source, 'add');
  shown.addPhoto();
  // Group and remark were captured when addPhoto was called, so changing both while the camera is
  // open must not affect the photo.
  set({ group: 'b', remark: '屋面' });
  taken.next(photo('new', ''));
  // The photo arrives with an empty group and gets a from the capture; the space in the remark has
  // become a line break.
  expect(add.mock.lastCall![0]).toMatchObject({ group: 'a', remark: '外墙\r\n渗漏' });
  expect(shown.imgsContainer).toEqual([]);
});

it('shows a photo once when a list brings it before the camera is done with it', () => {
  const taken = new Subject<FileRecord>();
  photos.getPhoto.mockReturnValue(taken);
  const { shown } = widget(ImagesCameraComponent, { group: 'a' });
  shown.addPhoto();
  answers['a'].next([photo('new')]);
  // The list has already shown this id, so add must find it there and not append it a second time.
  taken.next(photo('new', ''));
  expect(shown.imgsContainer.length).toBe(1);
});

it('tells the page once of a photo that the phone has given back after a restart', () => {
  photos.returned = 'new';
  const { shown } = widget(ImagesCameraComponent, { group: 'a' });
  const told = vi.fn();
  shown.imagesChange.subscribe(told);
  for (const files of [[photo('old')], [photo('old'), photo('new')], [photo('old'), photo('new')]])
    answers['a'].next(files);
  // The first list lacks the returned photo and the second has it, which emits the whole list and
  // clears the returned id. The third therefore emits nothing.
  expect(told.mock.calls).toMatchObject([[[{ id: 'old' }, { id: 'new' }]]]);
});

it('shows the changes that another widget makes to the same group', () => {
  const { shown } = widget(ImagesCameraComponent, { group: 'a' });
  const { shown: other } = widget(ImagesCameraComponent, { group: 'a' });
  const { shown: stranger } = widget(ImagesCameraComponent, { group: 'b' });
  answers['a'].next([]);
  answers['b'].next([]);
  // The spies are set after the first listing, so they count just the calls that the new photo
  // causes. The widget that took it is skipped as the sender, and b does not match the changed
  // group a.
  const lists = [other, stranger].map((one) => vi.spyOn(one, 'ngOnChanges'));
  photos.getPhoto.mockReturnValue(of(photo('new', '')));
  shown.addPhoto();
  expect(lists.map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
});

it('tells a page that waits for a photo when there is no record to take it for', () => {
  const done = vi.fn();
  // Without a group the capture ends before the camera opens, and done must still be called or the
  // page would wait on.
  widget(ImagesCameraComponent, {}).shown.addPhoto(done);
  expect(done.mock.calls).toEqual([[false]]);
});

it.each([
  ['says nothing of a cancelled photo', CANCELLED, 0],
  ['tells of a camera that fails', new Error('no camera'), 1],
])('%s', (_, failure, toasts) => {
  photos.getPhoto.mockReturnValue(throwError(() => failure));
  const done = vi.fn();
  widget(ImagesCameraComponent, { group: 'a' }).shown.addPhoto(done);
  expect(done.mock.calls).toEqual([[false]]);
  expect(toast).toHaveBeenCalledTimes(toasts);
});

it('opens the camera by itself only for a value without photos', () => {
  // The counter opens the camera by itself only with a local module, and the capture reads the
  // table from its files.
  const local = { files: {} };
  const { set } = widget(CameraPiclenComponent, { group: 'a', local, autoTake: true });
  expect(photos.getPhoto).not.toHaveBeenCalled();
  answers['a'].next([]);
  // The first empty list used up the request, so a second one must not open the camera again.
  answers['a'].next([]);
  expect(photos.getPhoto).toHaveBeenCalledTimes(1);
  // Turning the input off and on makes the request due anew; the list with one photo then cancels
  // it, and the count stays at 1.
  set({ autoTake: false });
  set({ autoTake: true });
  answers['a'].next([photo('1')]);
  expect(photos.getPhoto).toHaveBeenCalledTimes(1);
});
