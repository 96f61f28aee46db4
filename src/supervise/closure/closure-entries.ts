/*
 * Gives the gallery one sample of the problem page with fixed data; just the address of the first
 * document server is taken from the running app.
 */
import { inject } from '@angular/core';
import { of } from 'rxjs';
import { DocumentServers } from '@app/api/document-servers';
import { entry } from '@app/gallery/gallery-entry';

export default [
  entry({
    name: 'see-problem',
    page: () => import('../log/see-problem.component'),
    params: () =>
      of({
        problems: [{ docCheckProblem: '塔吊起升钢丝绳断丝超标，仍在使用' }],
        onlineFile: [{ type: '整改回复单', group: 'reply-DAKUM01001-5' }],
        redirectUrl: inject(DocumentServers).at(0).address,
        index: 0,
      }),
  }),
];
