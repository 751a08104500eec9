/** How wide first pages are for their height: so thumbnails have their place before their pictures are there. */
import { Image } from 'react-native'
import { messageOf } from '../../lib/utils/messageOf'
import { PromiseTimeout } from '../../lib/utils/PromiseTimeout'
import { getLowUrl } from '../api/pictures'
import type { Issue } from '../editions/Issue'
import { LiveConfig } from '../settings/LiveConfig'
import { UNKNOWN_RATIO } from '../settings/UserConfig'
import { log } from '../utils/log'

/** Milliseconds for which the newsstand waits for the picture. One that comes later counts at the next opening. */
const PATIENCE = { first: 5000, later: 1000 }

/** As of the issue's picture; without one as it was the last time. */
export async function getIssueAspectRatio(issue?: Issue): Promise<number> {
  const settings = LiveConfig.getSettings()
  if (!issue) return settings.aspectRatio
  const isFirst = settings.aspectRatio === UNKNOWN_RATIO
  const measured = getImageSize(getLowUrl(issue)).then(({ width, height }) =>
    settings.setAspectRatio(width / height),
  )
  await PromiseTimeout(measured, isFirst ? PATIENCE.first : PATIENCE.later).catch(error =>
    log.warning(messageOf(error)),
  )
  return settings.aspectRatio
}

async function getImageSize(url: string): Promise<{ width: number; height: number }> {
  if (!url) throw new Error('url is required')
  return Image.getSize(url)
}
