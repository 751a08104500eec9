/*
 * Puts ordinary pages and a web document side by side in one pager, so that turning can be tried
 * over both kinds of content.
 */
import { Button, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { ViewPager } from '../pager/ViewPager'
import { BaseWebView } from '../webview/BaseWebView'

/**
 * The second entry has no text, and renderPage answers that with the web document. The others
 * become the title of a button that does nothing when pressed.
 */
const PAGES = ['Swipe over this page', '', 'Arrow keys and the mouse turn it too', 'The last page']
const DOCUMENT =
  '<body style="font: 20px sans-serif; margin: 40px"><p>A swipe over a web document turns the page.'

export function PagerShowcase() {
  return (
    <View style={{ height: 200 }}>
      <ViewPager
        data={PAGES}
        showIndicators
        indicatorsColor={colors.grey400}
        indicatorsActiveColor={colors.md_blue_800}
        renderPage={text =>
          text ? (
            <View style={{ padding: 40 }}>
              <Button color={colors.md_blue_800} title={text} onPress={() => {}} />
            </View>
          ) : (
            <BaseWebView accessibilityLabel="An article" source={{ html: DOCUMENT, folders: [] }} />
          )
        }
      />
    </View>
  )
}
