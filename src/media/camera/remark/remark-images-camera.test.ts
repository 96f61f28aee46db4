/*
 * Runs the component over a real `LocalFiles` table with stubbed services, and reads the stored
 * remarks back to see what a new page remark does to them. Both records are written anew before
 * each test.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, NEVER, Subject } from 'rxjs';
import { AppConfig } from '@app/core/app-config';
import { Dialogs } from '@app/core/dialogs';
import { LocalFiles } from '@app/core/local/local-files';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { VelmorEvent } from '@app/core/velmor-event';
import '@app/theme/icons';
import { PhotoService } from '../../capture/photo.service';
import { AttachmentSources } from '../../files/attachment-sources';
import { RemarkImagesCameraComponent } from './remark-images-camera.component';

const MORNING = '上传时间:2026-05-20 08:00:00';
const files = new LocalFiles(null, '1', 'remarks');
const remarkOf = async (id: string) => (await firstValueFrom(files.get(id)))?.remark;

beforeEach(async () => {
  new VelmorEvent();
  Velmor.config = new AppConfig();
  // `q` belongs to another group and shows that the restamping keeps to its own.
  await firstValueFrom(
    files.set([
      { id: 'p', uniqueId: 'p', group: 'a', name: '1.jpg', ts: MORNING, remark: `外墙\r\n${MORNING}` },
      { id: 'q', uniqueId: 'q', group: 'b', name: '2.jpg', ts: MORNING, remark: MORNING },
    ]),
  );
  // The listing never answers, so only the restamping is at work.
  TestBed.configureTestingModule({
    providers: [
      {
        provide: AttachmentSources,
        useValue: { changes: new Subject(), local: () => ({ list: () => NEVER, isFailed: () => false }) },
      },
      { provide: PhotoService, useValue: {} },
      { provide: Dialogs, useValue: {} },
      { provide: Navigator, useValue: {} },
      { provide: AuthService, useValue: { current: () => ({ userName: '周晓梅' }) } },
    ],
  });
});
// The identity is global and would otherwise reach the next test.
afterEach(() => void (Velmor.identity = ''));

/**
 * All inputs are set before the first change detection, as restamping needs table, group and text
 * together.
 */
function open(remark?: string) {
  const fixture = TestBed.createComponent(RemarkImagesCameraComponent);
  fixture.componentRef.setInput('group', 'a');
  fixture.componentRef.setInput('local', { files });
  fixture.componentRef.setInput('remark', remark);
  fixture.detectChanges();
}

it('writes a new remark into the photos of its record, each with its own time', async () => {
  open('屋面 渗漏 09:30');
  // 09:30 is dropped from the new text and the stored `ts` is appended. The edit runs
  // asynchronously, hence the polling.
  await expect.poll(() => remarkOf('p')).toBe(`屋面\r\n渗漏\r\n${MORNING}`);
  expect(await remarkOf('q')).toBe(MORNING);
});

it('leaves the photos alone when the page gives no remark', async () => {
  // For this identity `uploaderRemark` gives a text, which must not replace a stored remark.
  Velmor.identity = 'marrowgate';
  open();
  // No change is expected that could be polled for, so a fixed wait gives a wrong edit time to
  // show.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(await remarkOf('p')).toBe(`外墙\r\n${MORNING}`);
});
