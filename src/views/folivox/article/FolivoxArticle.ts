/** An article of the printed edition as a text. */
export class FolivoxArticle {
  /** Prepares the styles of article texts for the active paper. */
  static async initArticleTextCss(): Promise<void> {}
}
