/*
 * Checks which places for advertisements `addInStoryAdsToHtml` fills, and how large the result is
 * laid out. Spies on the shared advertisement configuration hand out advertisements made here,
 * `changed` runs the function on a piece of article markup, and the result is parsed again to be
 * compared. Spies are undone after each test, but values written into the active setup stay, so a
 * test that depends on the marker sets it itself.
 */
import { afterEach, beforeAll, expect, inject, test, vi } from 'vitest'
import { getAdsConfig } from '../../../../../lib/ads/AdsConfig'
import { InStoryAd } from '../../../../../lib/ads/InStoryAd'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { openPaper } from '../../../../../lib/core/testPaper'
import { calculateMidAdsPosition } from '../chain/middleAd'
import { changed } from '../testStory'
import { addInStoryAdsToHtml } from './inStoryAds'

beforeAll(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * The type doubles as the unit id, which is how `outline` can tell the advertisements apart.
 * `adMarkup` writes a unit id only for an advertisement without an address.
 */
function newAd(type: string, changes: Partial<{ url: string; align: string }> = {}): InStoryAd {
  const ad = new InStoryAd()
  ad.setType(`instory_${type}`)
  ad.setUnitId(type)
  ad.setWidth(300)
  ad.setHeight(250)
  ad.setUrl(changes.url ?? '')
  ad.setAlignment(changes.align)
  return ad
}

const slot = (name: string) => `<p id="articleAds_${name}" style="display:none;"></p>`
/**
 * Two places share the bottom id, one inside the text and one behind its last word, so a result
 * shows which of them was taken.
 */
const TEXT = `${slot('top')}one${slot('mid')}two${slot('bot')}three${slot('bot')}`

const withAds = (html: string) => changed(html, story => addInStoryAdsToHtml(story, true))

/** Each place with what it holds. */
function outline(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  // The HTML parser lowercases attribute names, and both the selector and `getAttribute` ignore
  // case here, so `unitId` still matches.
  for (const ad of body.querySelectorAll('[unitId]')) ad.replaceWith(`[${ad.getAttribute('unitId')}]`)
  // What still has an id is a place that `fill` was never called for, as the middle one is in a
  // text without pictures.
  for (const empty of body.querySelectorAll('p[id]')) empty.replaceWith('_')
  return body.textContent ?? ''
}

// With `isAtLast` false the bottom advertisement takes the first of its two places, before
// "three". Otherwise it takes the one with nothing behind it.
test.each([
  ['with pictures', true, true, '[top]one[middle]twothree[bottom]'],
  // The one for the middle of the text takes the place at its end.
  ['without pictures', false, true, '[top]one_twothree[middle]'],
  ['beside which there is another column', true, false, '[top]one[middle]two[bottom]three'],
])('a text %s gets its advertisements', (_, hasPictures, isAtLast, shown) => {
  const ads = getAdsConfig()
  vi.spyOn(ads, 'getInStoryAdTop').mockReturnValue(newAd('top'))
  vi.spyOn(ads, 'getInStoryAdMiddle').mockReturnValue(newAd('middle'))
  vi.spyOn(ads, 'getInStoryAdBottom').mockReturnValue(newAd('bottom'))
  expect(outline(changed(TEXT, story => addInStoryAdsToHtml(story, hasPictures, isAtLast)))).toBe(shown)
})

// No spy is set, so this also relies on the opened paper having no advertisements of its own.
// `fill` removes its places even when it has nothing to put there.
test('without advertisements no place is left open', () => {
  expect(withAds(TEXT)).toBe('onetwothree')
})

test('an advertisement says what it is, and its page gets a place as large as it needs', () => {
  Object.assign(getActivePSetup(), { enableInStoryAdMarker: true, inStoryAdMarkerText: 'Advertisement' })
  const url = 'https://ads.example/?a=1&b="2"'
  vi.spyOn(getAdsConfig(), 'getInStoryAdTop').mockReturnValue(newAd('top', { url, align: 'right' }))
  const { body } = new DOMParser().parseFromString(withAds(slot('top')), 'text/html')
  const [marker, place] = body.children as unknown as HTMLElement[]
  expect(marker?.textContent).toBe('Advertisement')
  // The margins are added to the advertisement's own size: 300 + 20 and 250 + 10.
  expect([place?.style.float, place?.style.width, place?.style.height]).toEqual(['right', '320px', '260px'])
  // The ampersand and quotes in the address must survive being escaped into the attribute and
  // parsed again.
  expect(place?.querySelector('object')?.getAttribute('data-page')).toBe(url)
})

test.each([
  [360, 'below', 110],
  [700, 'beside', 0],
])('in a text %i wide the words begin %s an advertisement at its side', (width, _, top) => {
  // An earlier test may have left the marker on, and its line would push the words down.
  Object.assign(getActivePSetup(), { enableInStoryAdMarker: false })
  const ad = newAd('top', { url: 'about:blank', align: 'right' })
  ad.setHeight(100)
  vi.spyOn(getAdsConfig(), 'getInStoryAdTop').mockReturnValue(ad)
  // Only an element within the document is laid out and has a measurable position.
  const text = document.body.appendChild(document.createElement('div'))
  text.style.width = `${width}px`
  text.innerHTML = `${withAds(slot('top'))}<b>Words</b>`
  const words = text.querySelector('b')?.getBoundingClientRect().top ?? 0
  // The place is 320 wide and needs 150 more for words beside it. At 360 the gap grows to 40 and
  // fills the line, so the words start below its height of 100 + 10; at 700 there is no gap. The
  // 40 pixels of tolerance leave room for margins.
  expect(words - text.getBoundingClientRect().top).toBeGreaterThanOrEqual(top)
  expect(words - text.getBoundingClientRect().top).toBeLessThan(top + 40)
  text.remove()
})

test('an article that came without a place in its middle gets one that can be filled', () => {
  vi.spyOn(getAdsConfig(), 'getInStoryAdMiddle').mockReturnValue(newAd('middle', { url: 'about:blank' }))
  const text = changed('<p class="abody">One</p><p class="abody">Two</p>', calculateMidAdsPosition)
  // The address can only appear if `calculateMidAdsPosition` made a place with the id that `fill`
  // looks for.
  expect(withAds(text)).toContain('about:blank')
})
