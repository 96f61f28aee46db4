import { inject } from '@angular/core';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { LocalFiles } from '@app/core/local/local-files';
import { Velmor } from '@app/core/velmor';
import type { ProgressModule } from '../progress-photos/progress-module';

const point = (id: string, ...coordinates: number[]) => ({
  id,
  geometry: JSON.stringify({ type: 'Feature', properties: { type: id }, geometry: { type: 'Point', coordinates } }),
});

export const sampleProject = { id: 'STUVK0100100001', name: '临江花园' };

/** The module of a project whose drawing has two camera points and a video point. */
export const sampleProgress = (): ProgressModule => ({
  files: new LocalFiles(inject(Api), Velmor.enterpriseId, 'sample-progress'),
  drawings: {
    findAll: () => of([point('camera1', 60, -60), point('camera2', 200, -70), point('camera-video', 130, -150)]),
  },
});
