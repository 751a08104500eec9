/** The picture that the start page shows by itself until the app has something to show. */
export const launchScreen = {
  /** Gradually, so that the same picture has time to load in the app's own screen. */
  async hide(): Promise<void> {
    const screen = document.getElementById('launch-screen')
    await screen?.animate({ opacity: 0 }, FADING_TIME).finished
    screen?.remove()
  },
}

/** Milliseconds. */
const FADING_TIME = 250
