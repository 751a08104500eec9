/*
 * Shows two web views that differ in who decides the height: the first has a box of 150, the
 * second takes its height from its content. A local link in the first page comes back to the app
 * through onLocal and changes the text below it.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ProgressTypes } from '../progress/WebViewProgress'
import { AutoHeightWebView } from '../webview/AutoHeightWebView'
import { BaseWebView } from '../webview/BaseWebView'

/**
 * The three links stand for three ways out of the page: a call to the app, another page and a mail
 * program.
 */
const PAGE = `
  <style>body { font: 16px sans-serif; margin: 8px; background: white }</style>
  A page in the app can
  <ul>
    <li><a href="local://greet?name=reader">greet you</a>
    <li><a href="https://example.com">lead to another page</a>
    <li><a href="mailto:desk@example.com">write a mail</a>
  </ul>`

/**
 * The button adds text behind itself and so inside the element with the id content. That id must
 * equal the htmlContentId given to the second view.
 */
const GROWING = `
  <style>body { font: 16px sans-serif; margin: 0; background: #eee }</style>
  <div id="content"><button onclick="this.after(' More text.')">Add some text</button></div>`

/** A page with a fixed place, and one that takes the room it needs. */
export function WebViewShowcase() {
  // With the domain greet and the name reader, the status text becomes "greet reader".
  const [said, setSaid] = useState('Nothing yet')
  return (
    <Css classes={['article-body-parent']}>
      <View style={{ padding: 16, gap: 12 }}>
        <View style={{ height: 150 }}>
          <BaseWebView
            accessibilityLabel="A page"
            source={{ html: PAGE, folders: [] }}
            progressType={ProgressTypes.bar}
            onLocal={({ domain, getParams }) => setSaid(`${domain} ${getParams.name}`)}
          />
        </View>
        <Css classes={['tile-summary']}>
          <FontText role="status">{said}</FontText>
        </Css>
        <AutoHeightWebView
          accessibilityLabel="A growing page"
          source={{ html: GROWING, folders: [] }}
          htmlContentId="content"
        />
      </View>
    </Css>
  )
}
