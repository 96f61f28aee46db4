/*
 * Ties the names under which pickers are known to a page and to the fields that page starts with.
 * Each entry pairs a function that imports the page with one that makes the fields from the
 * opener's parameters, and `pushed` or `modal` wraps the two. Several names therefore share one
 * page and differ just in the fields, so a change to a page reaches all its names.
 */
import type { PageSource } from '@app/core/navigator';
import { modal, pushed } from '../picker/named-picker';
import type { SelectableItem } from '../picker/selectable-item.model';

type ProjectItem = SelectableItem & { children?: { name: string }[] };

/**
 * Dynamic imports: a page is requested when its function is called, not when this table is loaded.
 */
const listPage = () => import('../picker/list-picker.page');
const treePage = () => import('./project-tree.page');
const stagePage = () => import('./stage-select.page');
const companyPage = () => import('./company-search.page');

/**
 * The default covers a project without `children`, which then has no stage names.
 */
const stagesOf = ({ children = [] }: ProjectItem) => children.map(({ name }) => name);

/** A tap picks the project; its stages only tell what it holds. */
const projects = (data: ProjectItem[], title: string) => ({
  title,
  data,
  // A project A with the stages B and C gives A, B, C.
  wordsOf: (project: ProjectItem) => [project.name, ...stagesOf(project)],
  notesOf: stagesOf,
  answersAtOnce: true,
  event: 'selectProject' as const,
});

/** The pickers of companies, projects and their stages. */
export const projectPickers = {
  ProjectTreeSelectPage: pushed(treePage, (_: object) => ({ withProject: true })),
  TaskRegionSelectPage: pushed(treePage, (_: object) => ({})),
  DeliveryEngineeringSelectPage: pushed(treePage, (_: object) => ({})),
  /** Stays open under the page that it opens for the chosen stage. */
  RegionSelectPage: pushed(treePage, ({ next }: { next: PageSource<any> }) => ({ next })),

  ProjectSelectPage: pushed(listPage, ({ data, title }: { data: ProjectItem[]; title?: string }) =>
    projects(data, title || '项目选择'),
  ),
  WorkResumptionProjectSelectPage: pushed(listPage, ({ data }: { data: ProjectItem[] }) => projects(data, '工程选择')),
  SecurityRecordFilterComponent: pushed(listPage, ({ data }: { data: ProjectItem[] }) => projects(data, '项目')),

  StageSelectPage: pushed(stagePage, (_: object) => ({})),
  CompanyProjectSelectPage: modal(companyPage, (_: object) => ({ isOwnOnly: true })),
  EnterpriseSearchComponent: modal(companyPage, (_: object) => ({ isOwnOnly: true, withRegions: true })),
  SearchCompanyComponent: modal(companyPage, (_: object) => ({})),
};
