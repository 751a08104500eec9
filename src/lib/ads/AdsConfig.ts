/** The paper's advertising and notices. */
export class AdsConfig {
  async init(): Promise<void> {}
}
