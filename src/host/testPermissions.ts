/** For tests: what the person answered to the browser's questions. It holds for the test file's own page. */
import { cdp } from 'vitest/browser'

type Permission = 'geolocation' | 'notifications' | 'clipboard-read' | 'clipboard-write'

export async function answerPermission(name: Permission, setting: 'granted' | 'denied'): Promise<void> {
  const { targetInfo } = await cdp().send('Target.getTargetInfo')
  const { browserContextId } = targetInfo
  await cdp().send('Browser.setPermission', { permission: { name }, setting, browserContextId })
}
