/** A text as a mere page in a frame, which starts from nothing. */
import { VIEW } from './openPager.ts'

/** In milliseconds, until the text is there, or all pictures in it too. */
export async function showPlainPage(text: string, until: 'text' | 'pictures' = 'text'): Promise<number> {
  const start = performance.now()
  const frame = document.createElement('iframe')
  frame.sandbox.add('allow-scripts')
  frame.style.cssText = `position: fixed; inset: 0; width: ${VIEW.width}px; height: ${VIEW.height}px`
  const tell = "parent.postMessage(document.body.innerText, '*')"
  const script = until === 'text' ? tell : `onload = () => ${tell}`
  // Scripts of the text may miss what only the app gives them.
  frame.srcdoc = `<!doctype html><script>onerror = () => true</script><body>${text}<script>${script}</script>`
  const shown = new Promise<void>(resolve => {
    const listen = ({ source }: MessageEvent) => {
      if (source !== frame.contentWindow) return
      removeEventListener('message', listen)
      resolve()
    }
    addEventListener('message', listen)
  })
  document.body.append(frame)
  await shown
  const time = performance.now() - start
  frame.remove()
  return time
}
