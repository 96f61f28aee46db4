import type { DocumentApiEntry } from '../api/station/document-server';
import type { HousePart } from './values/house-parts';

/** Codes and names that a deployment offers to choose from. */
interface NamedCode {
  id: number | string;
  name: string;
}

/** What the project or the enterprise of an id is let through by. */
type ProjectFilter = string | string[] | ((id: string) => unknown);

/** A build's own function; the server can't send one. */
type Hook = (...values: any[]) => any;

/**
 * Everything that configures the app, by its key: in `config` of `settings.json`, then by the server's parameters of
 * the site. A boolean is off unless it is set, and on with any value but false, 0, null and the empty text. Adding up
 * means one number for several: 5 is 1 and 4.
 */
export interface Switches {
  // Start and sign-in

  /** At a restart the stored parameters apply, and profile and parameters are fetched anew. The app's own settings have it on. */
  'auth:profile:refresh'?: boolean;
  /** Title of the login page. */
  name?: string;
  /** The RSA public key that encrypts the password. Without it nobody can sign in. */
  pubKey?: string;
  /** What the site switcher calls a site, by its code. Unset: the user's unit there. */
  sitesName?: Record<string, string>;
  /** `true`: an initial password (6 characters, the end of the user name) has to be changed. */
  usePassword?: boolean;
  /** A further line on the password page. */
  'password:tip'?: string;
  /** Without effect. */
  'auth:setting:password'?: boolean;
  /** Bits for `AppConfig.hasFeature`, up to 2^53. No page asks for one. */
  feature?: number | string;
  /** The maps of companies and of a site have a list button. */
  'home:list:display'?: boolean;
  /** 形象进度 begins with the map of companies instead of that of projects. */
  'home:companies'?: boolean;
  /** The code of a site where the bits of his role make a developer one of a company or of a project. */
  'role:bits:site'?: string;
  /** The code of a site where a developer of no level belongs to the city instead of a company. */
  'role:city:site'?: string;

  // Words and codes

  /** What the developer is called. Unset: 甲方. With 建设单位 in it he comes first in the totals. */
  'party:name'?: string;
  /** What the daily inspection (business 256) is called in reports. */
  'biz256:title'?: string;
  /** Names of businesses by their codes, before the built-in ones. */
  'enum:type:1'?: Record<number, string> | ((code: number) => string);
  /** The businesses in 问题关闭统计表 and its filter. Unset: measuring alone. */
  All_PROBLEMS_TYPE_MAPPING?: { value: number; label?: string; name: string }[];
  /** The sources of problems (问题来源) in the filters of reports. */
  'business:type'?: { id: number; name: string }[];
  /** The businesses of 问题关闭, 分工配置 and 问题关闭报表, added up. */
  'problemoff:batchtype'?: number;
  /** The results that count as problems in the package of 问题关闭, added up. */
  'problemoff:result'?: number;
  /** What the group's line in the list of batches is called. Unset: 集团. */
  sys_jf_alis?: string;

  // Measuring and drawings

  /** The types of regions on which a selection may end, added up. Unset: nothing can be measured or accepted. */
  'measure:select:region'?: number;
  /** The types of regions in 实测实量, added up. Unset: only the sections. */
  'measure:select:biz1'?: number;
  /** The tree of regions also shows those with `property` and `flags` 1. */
  'measure:select:public'?: boolean;
  /** The level at which the tree of regions picks, unless its page says one. Unset: 1. */
  'library:select:level'?: number;
  /** Whether a target is offered for a building: `true` or `false` decide. */
  'library:select:filterTarget'?: Hook;
  /** 工序验收 takes one target at a time. */
  'hb-no-measure'?: boolean;
  /** Every point is a circle, whatever the role of who measured it. */
  'measure:point:circle'?: boolean;
  /** The drawing has a camera tool where the business doesn't decide. */
  'measure:batchs:camera'?: boolean;
  /** Preset points begin as passed in editions whose identity contains one of these words. */
  mod_1_pre_point_qualified?: string | string[];
  /** A preset design value may be typed anew. */
  'biz:limitValue:change'?: boolean;
  /** How many values a point of formula 16 needs. 0 also keeps the empty points of 原位标注. Unset: no minimum. */
  'check:formula:16'?: number;
  /** The roles that may move and delete downloaded preset points, added up. Unset: nobody. */
  'measure:point:editrole'?: number;
  /** What the others are told. Unset: 仅集团用户可操作. */
  'measure:point:editrole:tips'?: string;
  /** Preset points without a value are not sent. */
  'measure:point:checkextend'?: boolean;
  /** Drawings of rooms are kept for the project, not for the stage. Packages have to be fetched anew after a change. */
  'drawing:floor:share'?: boolean;
  /** Above 0 drawings come as PDF and are drawn at that scale. */
  'pdf:zoom'?: number;
  /** `false`: no notice while a drawing loads. Unset: on. */
  'pdf:loading'?: boolean;
  /** The coordinates of vector maps: 0 GCJ-02, 1 BD-09, 2 WGS-84, 3 the road map. Unset or 1: no base map. */
  coordType?: number;
  /** Markers of one colour that lie within 40 px join. */
  'map:marker:merge'?: boolean;
  /** The drawing offers the place that was marked last. */
  biz256_latlng_cache?: boolean;

  // Procedure acceptance

  /** The check panel, a `PanelName`. Unset: "new". */
  'biz16384:panel'?: string;
  /** Switches of the business: no second check (classic, unit and supply), no team, and how its panels work. */
  'biz16384:config'?: {
    ignoreReview?: boolean;
    ignoreteam?: boolean;
    epc?: boolean;
    position?: boolean;
    isSpiltBatch?: boolean;
  };
  /** classic: main contractor, subcontractor and size of the batch; everywhere or in these editions, in lower case. */
  'biz16384:newSt'?: boolean | string[];
  /** classic: rows that are ticked and then measured; everywhere or in these editions, in lower case. */
  'biz16384:newCheckValue'?: boolean | string[];
  /** classic: the list of batches has four parties. */
  'gx:lst:pick'?: boolean;
  /** classic: no team is needed. */
  'gx:team:ignore'?: boolean;
  /** new: 1 asks for main contractor, subcontractor and size of the batch. */
  mod_16384_form_model?: number;
  /** Without effect. */
  mod_16384_form_value_defalut_well?: unknown;
  /** new: ticks as in the newest batch of a neighbouring place. */
  mod_16384_ignore_target_by_history?: boolean;
  /** Every target takes photos of its faults. */
  mod_16384_target_photo?: boolean;
  /** supply: each ticked pass/fail item needs a photo. */
  'gx:zk:camera:verification'?: boolean;
  /** Whose fields the lines 项目部 and 集团 show: 1 project and developer, 2 developer and third party. Unset: 集团 alone. */
  sys_api_use_mode?: number;

  // Problems

  /** 日常巡检 needs no responsible unit. */
  'ignore:main'?: boolean;
  /** 日常巡检 needs a responsible person. */
  needliability?: boolean;
  /** 日常巡检 offers the problems again that users have typed. */
  'needsave:customerquestion'?: boolean;
  /** Where the photos of a business come from: 1 camera, 2 album, 4 video, added up. Unset: 3. */
  [sourceType: `biz${number}:sourceType`]: number | undefined;
  /** Without effect. */
  'biz256v2:needType'?: unknown;
  /** Without effect. */
  'problemoff:hideTypeIn'?: unknown;
  /** The form of inspections asks for 一般 or 加急. */
  problemLevel?: boolean;
  /** Where the photos of that form come from. Unset: as "camera:chooser" says. */
  'camera:chooser:security'?: number;
  /** The filter of 问题关闭 goes without level and deadline. */
  ownersOpinion?: boolean;
  /** 问题关闭 opens a region as a list, not as a drawing. */
  'problemOff:list'?: boolean;
  /** 问题关闭 shows all buildings of a stage at once. */
  'problemOff:buildings'?: boolean;
  /** An answer to a problem takes new values. */
  'problemoff:inputnewvalue'?: boolean;
  /** The photos of a problem stand above its facts. */
  'problemOff:imges:top'?: boolean;
  /** An answer tells of the problems that were found beside it. */
  'bizgx:v2'?: boolean;
  /** 楼栋进度图 opens the batch instead of the table, and an answer to a problem needs a photo. */
  'progress:new:report'?: boolean;
  /** Changes the problems that come with a package. */
  'problemoff:batchResults:down'?: Hook;
  /** Changes the answers that go up. */
  'problemoff:batchResults:up'?: Hook;
  /** 安全巡检 has the form for parts of a house. */
  'yf:new:version'?: boolean;
  /** That form takes one problem for a pin. */
  'yf:single:problem'?: boolean;
  /** The parts of a house. Unset: the 57 built-in ones. */
  parts?: HousePart[];

  // Photos and documents

  /** Where photos come from if the page names nothing: 1 camera, 2 album, 4 video, added up. Unset: the camera. */
  'camera:chooser'?: number;
  /** Each new photo opens for drawing on it. */
  'camera:onlydraw'?: boolean;
  /** Photos say the time with seconds; 实测实量 drops a point without values when it is left. */
  'new-remark'?: boolean;
  /** The address of the picture in place of a video. Unset: a drawn ▶. */
  'video:thumb:image'?: string;
  /** The enterprise whose 资料文件 are listed. */
  partyId?: string;
  /** The document servers behind the relay. The position counts: 0 and 1 stations, 13 daily supervision, 14 inspections. */
  documentAPI?: DocumentApiEntry[];
  /** Their addresses outside production, by the same positions. */
  documentAPI2?: string[];
  /** The server of the files of 检查任务: for tests, and in production. */
  owleAPI?: string[];
  /** How 记录仪视频 lists projects: "paged" ten to a page, "partner" only those of the user's enterprise. Unset: all. */
  'recorder:projects'?: string;

  // Safety, materials and messages

  /** What a safety business calls its targets. Unset: 请选择指标. */
  [libraryName: `biz${number}:library:name`]: string | undefined;
  /** What it calls their categories. Unset: 请选择分项. */
  [categoryName: `biz${number}:categoryies:name`]: string | undefined;
  /** Its categories are chosen before the place. */
  [select1: `biz${number}:select1`]: boolean | undefined;
  /** The bodies that supervise (监督机构): 1 the city's, 2 that for buildings, others by their district. */
  'safetyEvaluation:superviseBodies'?: { id: string | number; name: string; identitys?: string; label?: string }[];
  /** What 材料验收 asks for, by the types of enterprises. A type that is missing has no 材料验收. */
  materialConfig?: object;
  /** The project whose people get important instructions. */
  Command_Center?: string;
  /** Which projects the package lists show. */
  'biz:region:filter'?: (projectId: string) => unknown;
  /** The projects or enterprises of 班前教育. */
  'biz:region:epc:filter'?: ProjectFilter;
  /** What a package list asks about first. Unset: the deletion. */
  'project-list-warning'?: { refresh?: boolean; upload?: boolean; delete?: boolean };
  /** The picker of persons goes without the supervision. */
  'csr:choose:nosuper'?: boolean;
  /** For users of the group it goes without the contractors. */
  'group:nosee:main'?: boolean;

  // Progress and reports

  /** The tabs of 马赛克进度图 with their legends. Unset: none. */
  'mosaic:type'?: (NamedCode & { types?: { class?: string; name: string }[] })[];
  /** Its tab of business 128 is divided by parties. */
  'mosaic:procedure:role'?: boolean;
  /** The tabs of 楼栋进度图. Unset: 工序进度 and 主体进度. */
  'mosaic:types:bottom'?: NamedCode[];
  /** 1: the libraries of measuring hang one level deeper. */
  'measure:level'?: number;
  /** The processes on offer in 楼栋进度图. */
  'biz:region:categories:filter'?: ProjectFilter;
  /** Those on offer by the faces of a building. */
  'biz:region:epc:categories:filter'?: ProjectFilter;
  /** 总表 and 实测实量对比表 have rows of the parties. */
  'total-report-switch'?: boolean;
  /** The enterprise whose users have the exceptional reports of the report centre. */
  'tenant:excp:partyId'?: string;
  /** The projects whose users have them, too. */
  'tenant:excp:projectIds'?: string | string[];
  /** The project whose people see the reports of 危险源巡查. Unset: `hazardPatrol.project` of the settings. */
  'tenant:dangersource:regionPrefix'?: string;
  /** The code of a site whose measured points can't be narrowed to parties. */
  'tenant:resultcheck:enterpriseId'?: string;
}

export type SwitchKey = keyof Switches;

type ListKey = { [Key in SwitchKey]-?: NonNullable<Switches[Key]> extends unknown[] ? Key : never }[SwitchKey];

const LISTS: Record<ListKey, true> = {
  All_PROBLEMS_TYPE_MAPPING: true,
  'business:type': true,
  parts: true,
  documentAPI: true,
  documentAPI2: true,
  owleAPI: true,
  'safetyEvaluation:superviseBodies': true,
  'mosaic:type': true,
  'mosaic:types:bottom': true,
};

/** Whether pages would fail with it: one comma too many makes a text of a list. */
export const isBrokenList = (key: string, value: unknown): boolean =>
  Object.hasOwn(LISTS, key) && value !== undefined && value !== null && !Array.isArray(value);
