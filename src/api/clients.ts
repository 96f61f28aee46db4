import { IdentityCardApi } from './v2/accounts/identity-card.api';
import { PermissionApi } from './v2/accounts/permission.api';
import { SecurityApi } from './v2/accounts/security.api';
import { UserSginApi } from './v2/accounts/user-sgin.api';
import { AssignmentApi } from './v2/checks/assignment.api';
import { BatchsApi } from './v2/checks/batchs.api';
import { LibrariesApi } from './v2/checks/libraries.api';
import { DrawingsApi } from './v2/files/drawings.api';
import { ExcelApi } from './v2/files/excel.api';
import { FilesPostApi } from './v2/files/files-post.api';
import { FilesApi } from './v2/files/files.api';
import { LayoutApi } from './v2/files/layout.api';
import { MapTileApi } from './v2/files/map-tile.api';
import { VideoApi } from './v2/files/video.api';
import { MaterialFlyInspectApi } from './v2/materials/material-fly-inspect.api';
import { MaterialApi } from './v2/materials/material.api';
import { PushApi } from './v2/messages/push.api';
import { WarningPushBackgroundApi } from './v2/messages/warning-push-background.api';
import { CompanyManageApi } from './v2/organisation/company-manage.api';
import { EnterprisesApi } from './v2/organisation/enterprises.api';
import { RegionsApi } from './v2/organisation/regions.api';
import { SourceExtensionApi } from './v2/organisation/source-extension.api';
import { PlansApi } from './v2/progress/plans.api';
import { ProcessNodeApiApi } from './v2/progress/process-node-api.api';
import { ProgresApi } from './v2/progress/progres.api';
import { SPlansReportApi } from './v2/progress/s-plans-report.api';
import { StandardPlansOutApi } from './v2/progress/standard-plans-out.api';
import { StandardPlansApi } from './v2/progress/standard-plans.api';
import { DashboardApi } from './v2/reports/dashboard.api';
import { ReportsApi } from './v2/reports/reports.api';
import { DangerousExtensionApi } from './v2/safety/dangerous-extension.api';
import { DangerousApi } from './v2/safety/dangerous.api';
import { SafeApi } from './v2/safety/safe.api';
import { AppUsedApi } from './v2/system/app-used.api';
import { RedirectApi } from './v2/system/redirect.api';
import { SettingsApi } from './v2/system/settings.api';
import { SyncApi } from './v2/system/sync.api';
import { SystemManagementApi } from './v2/system/system-management.api';
import { SystemsApi } from './v2/system/systems.api';
import { TemplateApi } from './v2/system/template.api';
import { VersionApi } from './v2/system/version.api';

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
