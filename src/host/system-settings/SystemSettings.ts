/** The pages of the system's own settings. A browser opens none of them, but can ask whether the app may show notices. */
export type SystemPage = 'notifications' | 'app' | 'accessibility' | 'inputMethods'

export function hasSystemSettings(page: SystemPage): boolean {
  return page === 'notifications' && globalThis.Notification?.permission === 'default'
}

/** False when nothing has opened. */
export async function openSystemSettings(page: SystemPage): Promise<boolean> {
  if (!hasSystemSettings(page)) return false
  await Notification.requestPermission()
  return true
}
