import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { LocalProblemPackages } from '@app/core/problems/local-problem-packages';
import { Velmor } from '@app/core/velmor';
import { samplePackage } from '@app/gallery/offline/sample-package';

/** For gallery entries: downloads the problems of the sample site's first stage. */
export function sampleStage() {
  const packages = new LocalProblemPackages(inject(Api), Velmor.enterpriseId);
  return samplePackage(packages, () => Promise.resolve()).pipe(
    map((stage) => ({ stage, local: packages.getItem(stage.id) })),
  );
}
