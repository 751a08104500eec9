/** The listings' stores: jobs, real estate, cars and events. */
export class VerticalsConfig {
  async init(): Promise<void> {}
}
