/** Pages of social networks on which people post a link. Builds can name other hosts. */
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

/** When it doesn't open, the reader has been told. */
export async function openSharePage(
  network: keyof typeof SHARE_PAGES,
  values: Record<string, string>,
): Promise<void> {
  await VelmoraPlatformUtils.openURL(`${SHARE_PAGES[network]}?${StringUtils.getQuerystring(values)}`)
}
