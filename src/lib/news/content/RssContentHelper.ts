/** The articles of the news feed that are kept on the device. */
export const RssContentHelper = {
  async deleteDatabase(): Promise<void> {},
}
