/** Advertisements that fill the screen. */
export class InterstitialsHelper {
  /** The system shows one over the app, which looks to the app as if the reader had left it. */
  static showingNativeInterstitial = false
}
