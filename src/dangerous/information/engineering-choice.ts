import { inject } from '@angular/core';
import { concatMap, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { EngEquipment } from '@app/api/v2/safety/dangerous.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';
import { openPicker } from '@app/widgets/picker/open-picker';

/** A project and one of its engineerings; a field of a page. Where there is only one, it is chosen at once. */
export class EngineeringChoice {
  project?: Region;
  engineering?: Region;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly projects = loader(() => {
    const types = RegionType.Project | RegionType.Stage;
    const { UnderConstruction } = ProjectStatus;
    return listOf(
      this.api.regions.query(Velmor.enterpriseId, null, types, null, UnderConstruction, 'members,extends'),
    ).pipe(tap((projects) => projects.length === 1 && this.selectProject(projects[0])));
  }, []);

  constructor(
    /** Told when another engineering is chosen, or none. */
    private readonly changed: (engineering?: Region) => void,
    /** Of the engineerings' picker, where it is not the picker's own. */
    private readonly title?: string,
    /** Asked before either is chosen anew: yields when what was entered for the present one may go. */
    private readonly mayChange: () => Observable<true> = () => of(true),
  ) {}

  get missing(): string | undefined {
    if (!this.project) return '请选择项目！';
    return this.engineering ? undefined : '请选择工程！';
  }

  /** What each record of the engineering carries. */
  get ids(): Pick<EngEquipment, 'projectId' | 'engineeringId'> {
    return { projectId: this.project!.id, engineeringId: this.engineering!.id };
  }

  /** The server's records of the engineering; `type` is an `EngEquipmentType`. */
  records(type: number): Observable<EngEquipment[]> {
    const { id } = this.engineering!;
    return listOf(
      this.api.dangerous.queryEngEquipment(Velmor.enterpriseId, null, null, id, null, null, null, null, type),
    );
  }

  selProject(): void {
    this.pick({ data: this.projects.value }).subscribe((project) => this.selectProject(project));
  }

  selEngineering(): void {
    if (!this.project) return toast('请选择项目！');
    const params = { title: this.title, data: this.project.children ?? [] };
    this.pick(params).subscribe((engineering) => this.selectEngineering(engineering));
  }

  private pick(params: { title?: string; data: Region[] }): Observable<Region> {
    return this.mayChange().pipe(concatMap(() => openPicker(this.nav, 'ProjectSelectPage', params)));
  }

  private selectProject(project: Region): void {
    if (project === this.project) return;
    this.project = project;
    this.selectEngineering(project.children?.length === 1 ? project.children[0] : undefined);
  }

  private selectEngineering(engineering?: Region): void {
    if (engineering === this.engineering) return;
    this.engineering = engineering;
    this.changed(engineering);
  }
}
