/** News items that the reader has saved. */
export class RssFavoritesConfig {
  async init(): Promise<void> {}
}
