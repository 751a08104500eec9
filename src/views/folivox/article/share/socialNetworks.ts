/** Pages of social networks on which people post a link. Builds can name other hosts. */
import { isVmAddon } from '../../../../lib/core/AppValues'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'

const {
  VITE_FACEBOOK_SHARE_HOST: facebook = 'https://www.facebook.com',
  VITE_TWITTER_SHARE_HOST: twitter = 'https://twitter.com',
  VITE_REDDIT_SHARE_HOST: reddit = 'https://www.reddit.com',
} = import.meta.env as Record<string, string | undefined>

const SHARE_PAGES = {
  facebook: `${facebook}/sharer/sharer.php`,
  twitter: `${twitter}/intent/tweet`,
  reddit: `${reddit}/submit`,
}

/** Fails when the browser has blocked its window: the reader has been told. */
export async function openSharePage(
  network: keyof typeof SHARE_PAGES,
  values: Record<string, string>,
): Promise<void> {
  const url = `${SHARE_PAGES[network]}?${StringUtils.getQuerystring(values)}`
  // An enclosing app may have opened it.
  if (!(await VelmoraPlatformUtils.openURL(url)) && !isVmAddon()) throw new Error('The page was not opened')
}
