/** News items that the reader has saved. */
export class RssFavoritesConfig {
  async init(): Promise<void> {}

  getCount(): number {
    return 0
  }

  clearFavorites(): void {}
}
