/*
 * Checks, by collecting the scripts meant for the page, that `ArticleAds` makes room again on a
 * second `load` for loaded advertisements only.
 */
import { expect, test } from 'vitest'
import { ArticleAds } from './ArticleAds'

test('a text that comes anew has room again for the advertisements that are there, and for no others', () => {
  const scripts: string[] = []
  const ads = new ArticleAds(
    () => 1,
    script => scripts.push(script),
  )
  const places = [{ key: 'first' }, { key: 'second' }]
  ads.load(places)
  ads.onAdLoaded({ key: 'first' })
  // `splice(0)` also empties the list, so the next check sees new scripts alone.
  const [makeRoom] = scripts.splice(0)
  ads.load(places)
  expect(scripts.splice(0)).toEqual([makeRoom])
  ads.onAdFailed({ key: 'first' })
  scripts.length = 0
  ads.load(places)
  expect(scripts).toEqual([])
})
