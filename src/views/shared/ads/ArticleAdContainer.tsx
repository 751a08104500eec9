/** Advertisements of the ad networks over an article's text, where `LOAD_NATIVE_ADS` places them. Not built yet: there are none. */

type ArticleAdContainerProps = { articleId: string | number }

export function ArticleAdContainer(_props: ArticleAdContainerProps) {
  return null
}
