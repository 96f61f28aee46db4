import { client } from '../../client';
import type { LibraryCategory, LibraryRecord, LibraryTarget } from './library.model';

export class LibrariesApi extends client('LibrariesApi', '/api/v2/enterprise/{enterpriseId}', {
  categories: 'GET /library/categories?type&parentId&fields&state | 查询分部/子分部信息',
  query: 'GET /library/libraries?categoryId&type&fields&state&me&scope | 查询分项信息',
  queryLibrariesCategory:
    'GET /library/categories/queryLibrariesCategory?regionId&type&parentId&fields&state | 查询分部/子分部信息(岚禾院)',
  targets: 'GET /library/libraries/{libraryId}/targets?type&state | 获取指标信息',
  categoriesGet: 'GET /library/categories/{id}',
  categoriesPost: 'POST /library/categories + body',
  categoriesPut: 'POST /library/categories/{id}/put + body',
  categoriesPutUsePost: 'POST /library/categories/{id}/categoriesPutUsePost + body',
  categoriesPatch: 'POST /library/categories/{id}/patch + body',
  categoriesPatchUsePost: 'POST /library/categories/{id}/categoriesPatchUsePost + body',
  categoriesDel: 'POST /library/categories/{id}/delete',
  getLibraryCategories: 'GET /library/categories/info?all',
  generateQualityPatrolExcelTemplate: 'GET /library/categories/GenerateQualityPatrolExcelTemplate',
  generateSafeMonthlyInspectionExcelTemplate: 'GET /library/categories/GenerateSafeMonthlyInspectionExcelTemplate',
  generateSpecialInspectionExcelTemplate: 'GET /library/categories/GenerateSpecialInspectionExcelTemplate',
  saveQualityPatrolTemplate: 'GET /library/categories/SaveQualityPatrolTemplate?type&fileId',
  saveSafeMonthlyInspectionTemplate: 'GET /library/categories/SaveSafeMonthlyInspectionTemplate?type&fileId',
  saveSpecialInspectionExcelTemplate: 'GET /library/categories/SaveSpecialInspectionExcelTemplate?type&fileId',
  get: 'GET /library/libraries/{id}',
  post: 'POST /library/libraries + body',
  put: 'POST /library/libraries/{id}/put + body',
  librariesPutUsePost: 'POST /library/libraries/{id}/LibrariesPutUsePost + body',
  patch: 'POST /library/libraries/{id}/patch + body',
  librariesPatchUsePost: 'POST /library/libraries/{id}/LibrariesPatchUsePost + body',
  _delete: 'POST /library/libraries/{id}/delete',
  postLibrarieList: 'POST /library/libraries/{id}/PostLibrarieList + body',
  patchLibrarieList: 'POST /library/libraries/{id}/patchLibrarieList/patch + body',
  getLibrarys: 'GET /library/libraries/info?all',
  getTargets: 'GET /library/libraries/target-info?all',
  copyLibrary: 'POST /library/libraries/copyLibrary/put?libraryId&newLibraryId',
  getDangerousScope: 'GET /library/libraries/getDangerousScope?libraryId',
  querylibraryProject: 'GET /library/libraries/libraryProject?libraryId&projectId',
  putlibraryProject: 'POST /library/libraries/libraryProject/put?libraryId + body',
  queryAddLibraryDistribution: 'GET /library/libraries/QueryAddLibraryDistribution?Id&OldEnterpriseId&NewEnterpriseId',
  setLibraryPhotoStatus: 'POST /library/libraries/setLibraryPhotoStatus/put?photoStatus',
  queryCategoryProjectShip: 'GET /library/libraries/queryCategoryProjectShip?categoryId',
  postCategoryProjectShip: 'POST /library/libraries/postCategoryProjectShip?categoryId + body',
  postCategoryProjectShipWEQ: 'POST /library/libraries/postCategoryProjectShipWEQ?categoryId + body',
  deleteCategoryProjectShip: 'POST /library/libraries/deleteCategoryProjectShip/{ids}/delete',
  targetsPost: 'POST /library/libraries/{libraryId}/targets + body',
  targetsPut: 'POST /library/libraries/{libraryId}/targets/{id}/put + body <- {enterpriseId} {id} {libraryId} body',
  targetsPutUsePost:
    'POST /library/libraries/{libraryId}/targets/{id}/targetsPutUsePost + body <- {enterpriseId} {id} {libraryId} body',
  targetsPatch: 'POST /library/libraries/{libraryId}/targets/{id}/patch + body <- {enterpriseId} {id} {libraryId} body',
  targetsDelete: 'POST /library/libraries/{libraryId}/targets/{id}/delete',
  targetsListPut: 'POST /library/libraries/{libraryId}/targets/targetsListPut/put?flags + body',
  targetItems: 'GET /library/targetItems?targetId',
  targetItemsGet: 'GET /library/targetItems/{id}',
  targetItemsPost: 'POST /library/targetItems + body',
  targetItemsPut: 'POST /library/targetItems/{id}/put + body',
  targetItemsDel: 'POST /library/targetItems/{id}/delete',
  targetsChildPost: 'POST /libraries/targets/{targetId}/targetChild + body',
}).answering<{
  categories: LibraryCategory[];
  query: LibraryRecord[];
  queryLibrariesCategory: LibraryCategory[];
  targets: LibraryTarget[];
}>() {}
