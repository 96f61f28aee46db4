/**
 * Whether a step of which the answer was lost is in the log by now. It counts also when the station has returned it since:
 * sent again, it would answer a return that nobody has read. A step from before, which the page `knew`, may say the same.
 */
export const hasArrived = <Step>(isThis: (step: Step) => boolean, log: Step[], knew: Step[]): boolean =>
  log.filter(isThis).length > knew.filter(isThis).length;
