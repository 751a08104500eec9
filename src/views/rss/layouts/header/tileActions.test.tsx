/*
 * Runs actions on one article and watches where they lead: to a screen, to the share function or
 * nowhere. A second test draws the save icon in a browser and follows its glyph and title as the
 * article is saved and the favourites are cleared. The favourites must be initialised before the
 * icon is drawn, and clearing them at the end also leaves none behind.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { share } from '../../../../host/share/Share'
import { onScreenOpened } from '../../../../lib/navigation/testNavigator'
import { formatArticleToDTO } from '../../../../lib/news/content/formatArticles'
import { getRssFavoritesConfig } from '../../../../lib/news/index/RssFavoritesConfig'
import { KitRoot } from '../../../shared/KitRoot'
import { doAction, getIconAction, getTitleAction } from './tileActions'

const tile = formatArticleToDTO({
  ar_feedId: 5,
  ar_title: 'Ferry back',
  ar_source: 'https://a.example/ferry',
})

test('an icon does what it says', async () => {
  // Filled from two sides: the payloads dispatched to the given navigator, and the arguments
  // reported by onScreenOpened.
  const opened: unknown[] = []
  onScreenOpened((...screen) => opened.push(screen))
  const navigation = { dispatch: ({ payload }: never) => opened.push(payload) } as never
  const shared = vi.spyOn(share, 'share').mockResolvedValue('shared')

  const url = 'https://a.example/more'
  expect(doAction({ action: 'loadExternalURL', url }, { tile, navigation })).toBe(true)
  expect(doAction({ action: 'openEedition', issue: '20250102' }, { tile, navigation })).toBe(true)
  expect(doAction({ action: 'share' }, { tile, navigation })).toBe(true)
  expect(doAction({ action: 'dance' }, { tile, navigation })).toBe(false)
  // The link went through the navigator that was passed in, hence an object. The edition finds its
  // way without it, hence a list of arguments. Neither sharing nor the unknown action adds an
  // entry.
  expect(opened).toMatchObject([
    { name: 'WebScreen', params: { url } },
    ['FolivoxNavigator', { isFromRss: true, issue: '20250102' }],
  ])
  expect(shared).toHaveBeenCalledWith({ url: tile.source, title: tile.title, text: tile.title })
})

test('the icon of a saved item is filled, until none is saved any more', async () => {
  const favorites = getRssFavoritesConfig()
  await favorites.init()
  const action = { action: 'saveForLater' }
  const { container } = await render(<KitRoot>{getIconAction(action, { tile, size: 20 })}</KitRoot>)
  // An icon font draws a character, so the text of the container tells which icon is shown.
  const glyph = () => container.textContent.trim()
  // Its font comes first.
  await expect.poll(glyph).not.toBe('')
  // Compared with itself later on, so that the test does not depend on the numbering of the font.
  const outline = glyph()
  expect(getTitleAction(action, { tile })).toBe('Save for later')

  doAction(action, { tile })
  await expect.poll(glyph).not.toBe(outline)
  expect(getTitleAction(action, { tile })).toBe('Remove from favorites')
  favorites.clearFavorites()
  await expect.poll(glyph).toBe(outline)
})
