/** The pages of the system's own settings. A browser opens none of them, but can ask whether the app may show notices. */
export type SystemPage = 'notifications' | 'app' | 'accessibility' | 'inputMethods'

/** False when nothing has opened. */
export async function openSystemSettings(page: SystemPage): Promise<boolean> {
  if (page !== 'notifications' || globalThis.Notification?.permission !== 'default') return false
  await Notification.requestPermission()
  return true
}
