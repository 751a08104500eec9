/**
 * Sends something of which nobody awaits the answer, which needn't be readable either. It arrives though the app is closed
 * meanwhile. Rejects when it couldn't be sent. Browsers take some 60 kB at once.
 */
import { sentAddress } from './sentAddress.ts'

export async function sendAway(url: string, body: string): Promise<void> {
  await fetch(sentAddress(url), {
    method: 'POST',
    body,
    mode: 'no-cors',
    credentials: 'omit',
    keepalive: true,
  })
}
