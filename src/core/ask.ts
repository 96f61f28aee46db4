import { Velmor } from './velmor';

export interface Question {
  message: string;
  ok: string;
  answer?: Promise<boolean>;
}

/** Asks the user, from anywhere; false where he can't be asked. */
export function ask(message: string, ok: string): Promise<boolean> {
  const question: Question = { message, ok };
  Velmor.events.emit('app:question', question);
  return question.answer ?? Promise.resolve(false);
}
