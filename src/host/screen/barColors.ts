/**
 * Colours for the system's bars: the theme colour tells the browser, and strips over the safe area colour what the bars
 * let through where the page reaches under them.
 */

const themeColor = document.querySelector('meta[name="theme-color"]') ?? addThemeColor()
const pageColor = themeColor.getAttribute('content') ?? ''
const strips = { top: addStrip('top'), bottom: addStrip('bottom') }

export const barColors = {
  set(top?: string, bottom?: string) {
    themeColor.setAttribute('content', top ?? pageColor)
    strips.top.style.background = top ?? ''
    strips.bottom.style.background = bottom ?? ''
  },
  hideTop(hidden: boolean) {
    strips.top.hidden = hidden
  },
}

function addStrip(edge: 'top' | 'bottom'): HTMLElement {
  const element = document.createElement('div')
  element.setAttribute('aria-hidden', 'true')
  element.style.cssText = `
    position: fixed; ${edge}: 0; left: 0; right: 0; height: env(safe-area-inset-${edge});
    z-index: 2147483647; pointer-events: none;`
  document.documentElement.append(element)
  return element
}

function addThemeColor(): HTMLMetaElement {
  const tag = document.createElement('meta')
  tag.name = 'theme-color'
  document.head.append(tag)
  return tag
}
