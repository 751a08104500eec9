/*
 * Renders a paper's own index page in a real browser and checks both directions between page and
 * app: the frame takes the height of content that grows late, and calls made inside the page
 * arrive at onLocal. The page waits for jQuery and calls functions that it doesn't define itself,
 * so the test also covers what getIndexDocument and getLoadedScript put around it.
 */
import { Text, View } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { offline } from '../../../../host/offline/Offline'
import { openPaper } from '../../../../lib/core/testPaper'
import { CustomIndex } from './CustomIndex'

beforeEach(async () => {
  await offline.start()
  await openPaper(inject('paper'), 'sample')
})

/**
 * The fixed 100px would hide the growth if the loaded script didn't set the height to auto. The
 * click uses four ways to the app: two global functions, one on the parent, and the address of the
 * small iframe.
 */
const PAGE = `<div id="manualIndex" style="height: 100px">In this issue<div id="late"></div></div>
<script>
  jQuery(() => setTimeout(() => jQuery('#late').height(900), 1000))
  jQuery('#manualIndex').on('click', () => {
    gotoPageAllMode('A03', 7)
    xc_openBrowser(encodeURIComponent('https://a.example/?b=1&c=2#d'))
    parent.hybrid_openOptionPage()
    xCodeIndex1.src = 'local://art_closeTextArticle'
  })
</script>`

test('the paper’s page speaks to the app, and is as high as its content', async () => {
  const onLocal = vi.fn()
  const screen = await render(
    <View style={{ width: 400, height: 500 }}>
      <CustomIndex
        customIndexHtml={PAGE}
        folders={[]}
        onLocal={onLocal}
        SpecialComponent={<Text>More today</Text>}
        specialPosition="0"
      />
    </View>,
  )
  const frame = () => screen.container.querySelector('iframe')
  // 900 from the late element plus the line of text, so the first measurement can't pass.
  await vi.waitFor(() => expect(frame()?.clientHeight).toBeGreaterThan(900))
  await page
    .frameLocator(page.elementLocator(frame() as Element))
    .getByText('In this issue')
    .click()
  await vi.waitFor(() => expect(onLocal).toHaveBeenCalledTimes(4))
  expect(onLocal.mock.calls.map(([{ domain, getParams }]) => [domain, getParams])).toEqual([
    ['xc_scrollToPage', { pageNumber: 'A03' }],
    ['xc_openBrowser', { url: 'https://a.example/?b=1&c=2#d' }],
    ['openOptionPage', {}],
    ['art_closeTextArticle', {}],
  ])
  // The page is over 900 high in a view of 500, so what follows it lies below the visible part.
  await expect.element(screen.getByText('More today')).not.toBeInViewport()
})
