import { client } from '../../client';

export class StandardPlansOutApi extends client('StandardPlansOutApi', '/api/v2/enterprise/{enterpriseId}/standardPlans', {
  sapPlansQuery: 'GET /sap/plans?PlanType',
  sapPlanItemsQuery: 'GET /sap/plans/{plNum}',
  sapPlanItemsByIdQuery: 'GET /sap/plans/{plNum}/items/{ndNum}?ldNum',
  sapPlanItemsFeedbackPut: 'POST /sap/plans/{plNum}/items/{ndNum}/feedback/put + body',
  sapPlanItemsExQuery: 'GET /sap/planItems?PLNum&NDNum&PLTyp&NDLvl&RegionId&ItemState&BeginTime&EndTime&Skip&Limit',
  sapPlanItemsTotal: 'GET /sap/planItemsTotal?PLTyp',
  sapPlanNTQuery: 'GET /sap/planNumTotal?Key',
  sapFBConfirmQuery: 'GET /sap/plans/fbConfirm',
  sapFBConfirmGet: 'GET /sap/plans/fbConfirm/{ntguid}',
  sapFBConfirmPut: 'POST /sap/plans/fbConfirm/{ntguid}/put + body',
  sapWarningGet: 'GET /sap/plans/warning/{warningId}',
  sapWarningFBPut: 'POST /sap/plans/warningFB/put + body',
  planOrganizesQuery: 'GET /organizes?ParentId&Type',
  planMDRegionsQuery: 'GET /mdRegions?OrganizeId&RegionType',
}) {}
