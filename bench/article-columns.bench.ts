import { setLaunchSettings } from '../src/host/launch/LaunchSettings.ts'
import { AutoHeightWebView } from '../src/views/shared/webview/AutoHeightWebView.tsx'
import type { Benchmark } from './Benchmark.ts'
import { openArticles } from './openArticle.ts'

const TABLET = { width: 1180, height: 820 }

export default {
  name: 'From the tap on an article to its columns on a tablet, beside the same text as a plain page in a frame',
  limit: 2.5,
  async run({ paper }) {
    setLaunchSettings({ tablet: true })
    return openArticles(paper, TABLET, nextColumns)
  },
} satisfies Benchmark

/** Documents tell how high they are once their text is set. */
function nextColumns(): Promise<void> {
  const { updateHeight } = AutoHeightWebView.prototype
  return new Promise(resolve => {
    AutoHeightWebView.prototype.updateHeight = function (height, auto) {
      updateHeight.call(this, height, auto)
      if (!auto) return
      AutoHeightWebView.prototype.updateHeight = updateHeight
      resolve()
    }
  })
}
