/** What lies under "/news/": the pictures of items and menus, the clips with their player, and the items as web pages. */
import { fileURLToPath } from 'node:url'
import { type Answer, failure, file, type Operation, SITE } from '../answers.ts'
import { keepFolder } from '../keptFolder.ts'
import { nameplate } from '../paperLook.ts'
import { pageFile } from '../printedFiles.ts'
import { list, sheet } from '../sheet.ts'
import { entry, faults } from '../switches.ts'
import { contentRows, feedId } from './contentRows.ts'
import { playerScript } from './items/clips.ts'
import { items } from './items/items.ts'

/**
 * Answers requests below "/news/" from several sources in a fixed order. The tables DIFFICULT and
 * PAGES are asked first, then a name made of digits leads to an article, and whatever remains is
 * read from the kept folder. Answers are built at the time of the request.
 */
const files = keepFolder(fileURLToPath(new URL('./files', import.meta.url)))

/** Pictures that don't simply come. */
const DIFFICULT: Record<string, () => Answer> = {
  'pictures/late.jpg': () => ({ ...picture('ferryman'), fault: faults.late }),
  'pictures/shy.jpg': () => ({
    ...picture('lowWater'),
    fault: { does: 'comes at the second call', status: 503, body: '', times: 1 },
  }),
  'pictures/lost.jpg': () => failure(404, 'There is no such picture.'),
}

/**
 * The values are functions, so a page is made when it is asked for. topStories can stand here
 * before its text because function declarations are hoisted.
 */
const PAGES: Record<string, () => Answer> = {
  'logo.png': () => file('.png', nameplate),
  'player.js': playerScript,
  'pictures/frontPage.jpg': () => file('.jpg', pageFile('A01_0', 'low.jpg')),
  'ferries.html': () =>
    sheet(
      'Where the ferries go',
      list([
        'South quay to north quay: when there are ten of you',
        'Hospital steps: on the hour, and for anybody in slippers',
        'Gull Point: Sundays. Wave to the keeper',
      ]),
    ),
  'top-stories.html': topStories,
}

/** Nothing for a name that isn't there. */
export const newsPicture = (name: string) => files.read(name)

export const newsFile: Operation = question => {
  const name = question.path.replace('/news/', '')
  const answer = entry(DIFFICULT, name) ?? entry(PAGES, name)
  if (answer) return answer()
  // "17.html" gives the number "17"; "top.html" doesn't match, and number stays undefined.
  const [, number] = name.match(/^(\d+)\.html$/) ?? []
  if (!number) return file(name, files.read(name))
  // The id is compared as text, since the number comes from the path: "017.html" doesn't find item
  // 17.
  const article = contentRows(question).article.find(({ ar_feedId }) => `${ar_feedId}` === number)
  return article
    ? sheet(`${article.ar_title}`, `<p>${article.ar_summary}</p>${article.ar_htmlbody}`)
    : failure(404, 'There is no such story.')
}

/**
 * Defined below DIFFICULT, which works because the functions there run only after the module has
 * loaded.
 */
const picture = (name: string) => file('.jpg', files.read(`pictures/${name}.jpg`))

function topStories(): Answer {
  // A name without an entry gives [], which flatMap drops, so the list just gets shorter.
  const top = ['bridge', 'final', 'books'].flatMap(name => items.get(name) ?? [])
  return sheet(
    'Most read this morning',
    list(top.map(item => `<a href="${SITE}/news/${feedId(item)}.html">${item.title}</a>`)),
  )
}
