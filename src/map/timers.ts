/** Timers that end together with their owner. */
export class Timers {
  private readonly running = new Set<ReturnType<typeof setTimeout>>();

  later(milliseconds: number, work: () => void): void {
    const timer = setTimeout(() => {
      // A timer that has fired leaves the set before its work runs, so `clear` meets just those
      // still waiting.
      this.running.delete(timer);
      work();
    }, milliseconds);
    this.running.add(timer);
  }

  clear(): void {
    this.running.forEach(clearTimeout);
    this.running.clear();
  }
}
