/**
 * Makes the sample paper anew: lays the pages out, draws them in Chromium and writes every form of them to
 * `sample-paper/content`. With page labels behind the command it prints only those, into a folder for proofs.
 */
import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from 'playwright-core'
import type { PrintedEdition } from '../../sample-paper/printedPaper.ts'
import { findChromium } from '../chromium.mjs'
import { type Article, readArticles } from './articles.ts'
import { describe, fileNameOf, filesOf, type LaidOutPage } from './edition.ts'
import { PAGE } from './geometry.ts'
import type { Sheet } from './layout/blocks.ts'
import { drawPage, pageHtml } from './layout/frame.ts'
import { openRuler, type Ruler } from './layout/type.ts'
import type { PageDesign } from './pages/design.ts'
import { main } from './pages/main.ts'
import { north } from './pages/north.ts'
import { openPress, type Press } from './press.ts'

const EDITIONS = { Main: main, North: north }
const FOLDER = fileURLToPath(new URL('../../sample-paper/content/', import.meta.url))
/** Pictures that only the texts on a screen have, in the folders of their pages. */
const ON_SCREEN = fileURLToPath(new URL('onScreen/', import.meta.url))
const NAME = 'The Ellory Tidings'

/** A page that loses more than this has holes that a reader would notice. */
const WORST_COST = 25

const articles = readArticles()
const wanted = process.argv.slice(2)
const proofs = await mkdtemp(join(tmpdir(), 'paper-'))
const browser = await chromium.launch({
  executablePath: findChromium(),
  args: ['--font-render-hinting=none'],
})
try {
  const ruler = await openRuler(await browser.newPage())
  const press = await openPress(browser)
  for (const [name, designs] of Object.entries(EDITIONS)) await printEdition(name, designs, ruler, press)
} finally {
  await browser.close()
}
if (wanted.length) {
  console.log(`The proofs are in ${proofs}`)
} else {
  await cp(ON_SCREEN, proofs, { recursive: true })
  await rm(FOLDER, { recursive: true, force: true })
  await cp(proofs, FOLDER, { recursive: true })
  await rm(proofs, { recursive: true })
}

async function printEdition(name: string, designs: PageDesign[], ruler: Ruler, press: Press): Promise<void> {
  joinStories(designs)
  const pages: LaidOutPage[] = []
  for (const design of designs) pages.push(await layOut(design, ruler))
  for (const page of pages) {
    if (wanted.length && !wanted.includes(page.design.label)) continue
    console.log(`Printing page ${page.design.label}`)
    const { sheet, size } = page
    const printed = { html: pageHtml(sheet, size), size, pictures: sheet.pictures, files: filesOf(page) }
    await press.print(printed, join(proofs, name, fileNameOf(page)))
  }
  const edition: PrintedEdition = { name, pages: pages.map(page => describe(page, pages)) }
  await mkdir(join(proofs, name), { recursive: true })
  await writeFile(join(proofs, name, 'edition.json'), `${JSON.stringify(edition, null, 1)}\n`)
}

function articleFor(label: string) {
  return (id: string): Article => {
    const article = articles.get(id)
    if (!article) throw new Error(`Page ${label} asks for the unwritten article "${id}"`)
    return article
  }
}

/** Tells the parts of each story on which pages the others stand. */
function joinStories(designs: PageDesign[]): void {
  const pages = new Map<string | undefined, string>()
  for (const { label, body } of designs) {
    body(id => {
      pages.set(id, label.replace(/([A-Z])0*/, '$1'))
      return articleFor(label)(id)
    })
  }
  for (const article of articles.values()) {
    const [comesFrom, goesOn] = [pages.get(article.continues), pages.get(article.continuedBy)]
    Object.assign(article, comesFrom && { comesFrom }, goesOn && { goesOn })
  }
}

/** Lays a page out again until the widths of all its words are known. */
async function layOut(design: PageDesign, ruler: Ruler): Promise<LaidOutPage> {
  const size = { ...PAGE, width: PAGE.width * (design.isDoubleTruck ? 2 : 1) }
  let sheet: Sheet
  let cost: number
  do {
    sheet = { ruler, accent: design.accent, html: [], articles: [], pictures: [] }
    cost = drawPage(sheet, { ...design, size, edition: NAME }, design.body(articleFor(design.label)))
  } while (await ruler.measure())
  if (cost > WORST_COST) console.warn(`Page ${design.label} has holes: ${cost.toFixed(0)}`)
  return { design, sheet, size }
}
