import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Api } from '@app/api/api';
import { siteOf } from '@app/api/region-ids';
import { Dialogs } from '@app/core/dialogs';
import { isAnythingRecorded } from '@app/core/local/recorded-tables';
import { Velmor } from '@app/core/velmor';
import { PendingUploads } from '@app/media/files/pending-uploads';
import { packageLists } from './package-lists';

/** Asks whoever is about to leave records behind that the server doesn't have. Without such records nobody is asked. */
@Injectable({ providedIn: 'root' })
export class UnsentRecordsService {
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly uploads = inject(PendingUploads);

  /** Before the local data is deleted. */
  mayDelete(): Promise<boolean> {
    return this.ask('本机还有未上传的数据，删除后无法恢复！建议取消，先上传数据。', '仍要删除');
  }

  /** A new password signs the user out, but deletes nothing. */
  mayChangePassword(): Promise<boolean> {
    return this.ask('修改密码后需要重新登录。未上传的数据会保留在本机，登录后可继续上传。', '继续');
  }

  /** Before someone else signs in on this phone. */
  async mayWipeDataOf(owner: string): Promise<boolean> {
    if (!(await this.mayExist())) return true;
    const message = `本机还有${owner}未上传的数据，删除后无法恢复！建议返回，由其本人登录并上传。`;
    const buttons = { header: '有未上传的数据', ok: '删除并登录', cancel: '返回登录', isDestructive: true };
    return firstValueFrom(this.dialogs.confirmAtLogin(message, buttons), { defaultValue: false });
  }

  /** Whether anything that was recorded on this phone, for whatever site, has not reached the server. */
  async exist(): Promise<boolean> {
    const files = await firstValueFrom(this.uploads.ofGroup(() => true));
    if (files.length) return true;
    const answers = await Promise.all(Object.keys(packageLists).map((business) => this.existIn(business)));
    return answers.includes(true) || isAnythingRecorded();
  }

  /** What cannot be read may hold some. */
  private mayExist(): Promise<boolean> {
    return this.exist().catch((error) => (Velmor.error()(error), true));
  }

  private async ask(message: string, ok: string): Promise<boolean> {
    if (!(await this.mayExist())) return true;
    return firstValueFrom(this.dialogs.confirm(message, { header: '有未上传的数据', ok }), { defaultValue: false });
  }

  private async existIn(business: string): Promise<boolean> {
    const open = packageLists[business];
    // A list reads the packages of one site; its table holds those of all.
    const projects = await firstValueFrom((await open(this.api, '')).local.findAll());
    const sites = [...new Set(projects.map(({ id }) => siteOf(id)))];
    const answers = sites.map(async (site) => firstValueFrom((await open(this.api, site)).hasOfflineAndStash()));
    return (await Promise.all(answers)).includes(true);
  }
}
