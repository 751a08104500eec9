/** How wide first pages are for their height: so thumbnails have their place before their pictures are there. */
import { Image } from 'react-native'
import { PromiseTimeout } from '../../lib/utils/PromiseTimeout'
import { getLowUrl } from '../api/pictures'
import type { Issue } from '../editions/Issue'
import { LiveConfig } from '../settings/LiveConfig'
import { log, messageOf } from '../utils/log'

/** The newsstand waits for the picture, in milliseconds. */
const PATIENCE = 5000

/** As of the issue's picture; without one as it was the last time. */
export async function getIssueAspectRatio(issue?: Issue): Promise<number> {
  const settings = LiveConfig.getSettings()
  if (!issue) return settings.aspectRatio
  try {
    const { width, height } = await getImageSize(getLowUrl(issue))
    settings.setAspectRatio(width / height)
  } catch (error) {
    log.warning(messageOf(error))
  }
  return settings.aspectRatio
}

async function getImageSize(url: string): Promise<{ width: number; height: number }> {
  if (!url) throw new Error('url is required')
  return PromiseTimeout(Image.getSize(url), PATIENCE)
}
