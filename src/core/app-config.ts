export class AppConfig {
  get(key: string): any {
    throw new Error(key);
  }
}
