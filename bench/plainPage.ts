/** A text as a mere page in a frame, which starts from nothing. */
import { VIEW } from './openPager.ts'
import { nextPainting } from './painting.ts'

/** In milliseconds, until the text is painted, or all pictures in it have come. */
export async function showPlainPage(text: string, until: 'text' | 'pictures' = 'text'): Promise<number> {
  const start = performance.now()
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-scripts')
  frame.style.cssText = `position: fixed; inset: 0; width: ${VIEW.width}px; height: ${VIEW.height}px`
  // Scripts of the text may miss what only the app gives them.
  frame.srcdoc = `<!doctype html><script>onerror = () => true</script><body>${text}`
  const loaded = new Promise(resolve => frame.addEventListener('load', resolve))
  const painted = nextPainting()
  document.body.append(frame)
  await (until === 'text' ? painted : loaded)
  const time = performance.now() - start
  frame.remove()
  return time
}
