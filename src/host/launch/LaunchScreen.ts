/** The picture that the start page shows by itself until the app has something to show. */
export const launchScreen = {
  hide(): void {
    document.getElementById('launch-screen')?.remove()
  },
}
