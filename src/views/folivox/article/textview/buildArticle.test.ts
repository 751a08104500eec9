import { beforeEach, expect, inject, test } from 'vitest'
import { openPaper } from '../../../../lib/core/testPaper'
import { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { newStory } from '../text/testStory'
import { buildPrintedArticle } from './buildArticle'

beforeEach(() => openPaper(inject('paper'), 'sample'))

test.each([
  ['rtl', 'فُتح الجسر فوق النهر بعد ثلاثة أيام طويلة. '],
  ['ltr', 'The bridge over the river is open again. '],
])('on paper a text runs %s, whatever letters the line above it has', (direction, sentence) => {
  const { edition, first } = newStory([])
  const page = buildPrintedArticle(
    {
      article: first,
      edition,
      newspaper: new NewspaperIssue({}),
      css: { defaultCss: '', customCss: '' },
      defaultWidth: 400,
      headerHtml: '<div>Port Ellory, جريدة</div>',
      copyrightHtml: '<div>© Port Ellory</div>',
    },
    { isOnline: true },
    `<p class="abody">${sentence.repeat(5)}</p>`,
  )
  const parsed = new DOMParser().parseFromString(page, 'text/html')
  const content = parsed.getElementById('content') ?? expect.fail()
  // Computed styles need an element in the live document. Only this element moves over, so styles
  // in the parsed head don't count here.
  document.body.replaceChildren(content)
  const text = content.querySelector('.abody') ?? expect.fail()
  expect(getComputedStyle(text).direction).toBe(direction)
})
