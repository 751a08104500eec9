/** Puts `startAgain.js` into the built app's page, with its text in all languages: no other script can be counted on there. */
import { readFileSync } from 'node:fs'
import { readdir, readFile } from 'node:fs/promises'
import type { Plugin } from 'vite'

const SCRIPT = readFileSync(new URL('./startAgain.js', import.meta.url), 'utf8')
const LANGUAGES = new URL('../src/locale/languages/', import.meta.url)

export const startAgain: Plugin = {
  name: 'start-again',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    async handler(html, { path }) {
      if (path !== '/index.html') return html
      const script = SCRIPT.replace('TEXTS = {}', `TEXTS = ${JSON.stringify(await textsByLanguage())}`)
      return html.replace('</head>', `<script>${script}</script>\n  </head>`)
    },
  },
}

/** By the two letters of each. A dialect may leave the text to its language. */
async function textsByLanguage(): Promise<Record<string, string>> {
  const texts: Record<string, string> = { en: await textIn(new URL('../english.ts', LANGUAGES)) }
  for (const file of await readdir(LANGUAGES))
    texts[file.slice(0, 2)] ||= await textIn(new URL(file, LANGUAGES))
  return texts
}

async function textIn(file: URL): Promise<string> {
  const [, , text = ''] = /\bmsg_download_bundle:\s*(['"])(.*)\1,/.exec(await readFile(file, 'utf8')) ?? []
  return text
}
