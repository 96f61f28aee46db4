import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { PinActions } from '@app/map/drawing/pin-actions.component';
import { MapMarkerDirective } from '@app/map/markers/map-marker.directive';
import { MapMarkersDirective } from '@app/map/markers/map-markers.directive';
import { PieCharComponent } from '@app/widgets/display/pie-char.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { LongPressDirective } from '@app/widgets/long-press.directive';
import { MarkerListPopupPage } from '../choose-list/marker-list-popup.page';
import { MapDrawMarkerComponent } from './drawing/map-draw-marker.component';
import { PointFace } from './drawing/point-face.component';
import { EditorTools } from './editor-tools.component';
import { ValuePicker } from './value-picker.component';

/** What the editor's template is made of, but for the value entry of each version. */
export const EDITOR_PARTS = [
  EditorTools,
  EmptyState,
  IonButton,
  IonIcon,
  IonSpinner,
  LoadState,
  LongPressDirective,
  MapDrawMarkerComponent,
  MapMarkerDirective,
  MapMarkersDirective,
  MarkerListPopupPage,
  PieCharComponent,
  PinActions,
  PointFace,
  ValuePicker,
] as const;
