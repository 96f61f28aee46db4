/*
 * Chains the stage picker, a region query and the page push into one stream. The id of the picked
 * stage narrows the query to buildings, and the first building of the answer becomes the `data` of
 * the chart page. The stage id travels in it twice, as `region` and as `regionId`.
 */
import { map, switchMap } from 'rxjs';
import type { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import type { Dialogs } from '@app/core/dialogs';
import type { Navigator, PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { openPicker } from '@app/widgets/picker/open-picker';

/** A chart is about one building: asks for a stage, and opens the chart on its first. */
export function openBuildingChart(nav: Navigator, api: Api, dialogs: Dialogs, page: PageSource<any>): void {
  openPicker(nav, 'TaskRegionSelectPage', {})
    .pipe(
      switchMap(({ id }: Region) =>
        api.regions.query(Velmor.enterpriseId, id, RegionType.Building).pipe(
          dialogs.loading(),
          map(([first]) => first && { bid: first.id, name: first.name, region: id, regionId: id }),
        ),
      ),
    )
    .subscribe({
      // An empty answer leaves `first` undefined, and `data` with it, so a stage without buildings
      // ends in the toast and no page is pushed.
      next: (data) => (data ? nav.root.push(page, { data }) : toast('该工程暂无楼栋')),
      error: notLoaded(),
    });
}
