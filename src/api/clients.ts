import { AppUsedApi } from './v2/app-used.api';
import { AssignmentApi } from './v2/assignment.api';
import { BatchsApi } from './v2/batchs.api';
import { CompanyManageApi } from './v2/company-manage.api';
import { DangerousExtensionApi } from './v2/dangerous-extension.api';
import { DangerousApi } from './v2/dangerous.api';
import { DashboardApi } from './v2/dashboard.api';
import { DrawingsApi } from './v2/drawings.api';
import { EnterprisesApi } from './v2/enterprises.api';
import { ExcelApi } from './v2/excel.api';
import { FilesPostApi } from './v2/files-post.api';
import { FilesApi } from './v2/files.api';
import { IdentityCardApi } from './v2/identity-card.api';
import { LayoutApi } from './v2/layout.api';
import { LibrariesApi } from './v2/libraries.api';
import { MapTileApi } from './v2/map-tile.api';
import { MaterialFlyInspectApi } from './v2/material-fly-inspect.api';
import { MaterialApi } from './v2/material.api';
import { PermissionApi } from './v2/permission.api';
import { PlansApi } from './v2/plans.api';
import { ProcessNodeApiApi } from './v2/process-node-api.api';
import { ProgresApi } from './v2/progres.api';
import { PushApi } from './v2/push.api';
import { RedirectApi } from './v2/redirect.api';
import { RegionsApi } from './v2/regions.api';
import { ReportsApi } from './v2/reports.api';
import { SPlansReportApi } from './v2/s-plans-report.api';
import { SafeApi } from './v2/safe.api';
import { SecurityApi } from './v2/security.api';
import { SettingsApi } from './v2/settings.api';
import { SourceExtensionApi } from './v2/source-extension.api';
import { StandardPlansOutApi } from './v2/standard-plans-out.api';
import { StandardPlansApi } from './v2/standard-plans.api';
import { SyncApi } from './v2/sync.api';
import { SystemManagementApi } from './v2/system-management.api';
import { SystemsApi } from './v2/systems.api';
import { TemplateApi } from './v2/template.api';
import { UserSginApi } from './v2/user-sgin.api';
import { VersionApi } from './v2/version.api';
import { VideoApi } from './v2/video.api';
import { WarningPushBackgroundApi } from './v2/warning-push-background.api';

/** Every REST client by the name under which `Api` holds it. */
export const clients = {
  regions: RegionsApi,
  security: SecurityApi,
  permission: PermissionApi,
  enterprises: EnterprisesApi,
  redirect: RedirectApi,
  sourceExtension: SourceExtensionApi,
  systems: SystemsApi,
  video: VideoApi,
  warningPushBackground: WarningPushBackgroundApi,
  files: FilesApi,
  mapTile: MapTileApi,
  filesPost: FilesPostApi,
  drawings: DrawingsApi,
  version: VersionApi,
  push: PushApi,
  settings: SettingsApi,
  processNodeApi: ProcessNodeApiApi,
  appUsed: AppUsedApi,
  companyManage: CompanyManageApi,
  template: TemplateApi,
  excel: ExcelApi,
  dashboard: DashboardApi,
  userSgin: UserSginApi,
  systemManagement: SystemManagementApi,
  identityCard: IdentityCardApi,
  sync: SyncApi,
  layout: LayoutApi,
  batchs: BatchsApi,
  libraries: LibrariesApi,
  material: MaterialApi,
  materialFlyInspect: MaterialFlyInspectApi,
  progres: ProgresApi,
  plans: PlansApi,
  standardPlans: StandardPlansApi,
  sPlansReport: SPlansReportApi,
  assignment: AssignmentApi,
  standardPlansOut: StandardPlansOutApi,
  safe: SafeApi,
  dangerous: DangerousApi,
  reports: ReportsApi,
  dangerousExtension: DangerousExtensionApi,
};
