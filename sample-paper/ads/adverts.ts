/** Who advertises in the paper, and how their advertisements look on a screen. */
import { type Answer, html } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'

export type Advert = { name: string; slogan: string; colour: string; picture?: string }

export const adverts = {
  bicycles: {
    name: 'Tamm’s Bicycles',
    slogan: 'Up the hill since 1911.',
    colour: '#1f4b3f',
    picture: 'adbikes',
  },
  tea: { name: 'Sandoe’s Tea', slogan: 'Strong enough to stand on.', colour: '#7f3427' },
  railway: {
    name: 'Wend Valley Railway',
    slogan: 'Late, but with a view.',
    colour: '#27455c',
    picture: 'adrail',
  },
  theatre: {
    name: 'The Cellar Theatre',
    slogan: 'Bring boots.',
    colour: '#57384f',
    picture: 'adtheatre',
  },
  stoves: { name: 'Holroyd stoves', slogan: 'Warm since Tuesday.', colour: '#6b4a34' },
} as const satisfies Record<string, Advert>

const FILLING = 'width:100%;height:100%;min-height:50px'

/** Fills whatever place it gets: a strip of 50 points shows a line, a whole screen a picture too. */
function advertHtml({ name, slogan, colour, picture }: Advert, pages: string, target = ''): string {
  const drawing = picture
    ? `background:linear-gradient(#0000 50%,${colour} 80%),url(${pages}/news/pictures/${picture}.jpg) top/cover ${colour}`
    : `background:${colour}`
  return `<a href="${pages}/advertisement.html"${target} style="box-sizing:border-box;display:flex;flex-direction:column;justify-content:flex-end;${FILLING};padding:4px 14px;overflow:hidden;text-decoration:none;color:#fdfbf5;font:15px/1.25 Georgia,'Liberation Serif',serif;${drawing}"><b style="font-size:18px">${escapeHtml(name)}</b>${escapeHtml(slogan)}</a>`
}

/** As services draw it: in a frame of its own, from their site, with a link that opens a new window. */
export function advertFrame(
  advert: keyof typeof adverts,
  pages: string,
  width = '100%',
  height = '100%',
): string {
  const address = `${pages}/ads/creative.html?advert=${advert}`
  return `<iframe src="${address}" width="${width}" height="${height}" scrolling="no" style="display:block;border:0"></iframe>`
}

/** As agencies hand it over: code that writes into a frame without an address, where a plain link leads on. */
export function advertCode(advert: keyof typeof adverts, pages: string): string {
  const page = `<style>html, body { height: 100%; margin: 0 }</style>${advertHtml(adverts[advert], pages)}`
  return `<script>
{
  const frame = document.createElement('iframe')
  frame.style.cssText = 'display:block;width:100%;height:100%;border:0'
  document.currentScript.after(frame)
  const page = frame.contentDocument
  page.open()
  page.write(${JSON.stringify(page)})
  page.close()
}
</script>`
}

/** What is in the frame of a service. */
export function creativePage(advert: Advert, pages: string, script: string): Answer {
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<title>${escapeHtml(advert.name)}</title>
<style>html, body { height: 100%; margin: 0 }</style>
${advertHtml(advert, pages, ' target="_blank"')}
${script}
</html>`)
}

/** The page of an advertisement. Scripts in it can speak to the app. */
export function advertPage(
  advert: Advert,
  pages: string,
  script = '',
  content = advertHtml(advert, pages),
): Answer {
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${escapeHtml(advert.name)}</title>
<script src="/bridge.js"></script>
<style>html, body { height: 100%; margin: 0 }</style>
${content}
${script}
</html>`)
}
