import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { AnswerBar } from './parts/answer-bar.component';
import { AnswerFields } from './parts/answer-fields.component';
import { AnswerHeader } from './parts/answer-header.component';
import { ProblemFacts } from './parts/problem-facts.component';
import { ProblemStep } from './parts/problem-step.component';

/** What both answer pages are made of. */
export const ANSWER_PARTS = [
  AnswerBar,
  AnswerFields,
  AnswerHeader,
  IonButton,
  IonContent,
  IonFooter,
  KeyboardComponent,
  LoadState,
  ProblemFacts,
  ProblemStep,
] as const;
