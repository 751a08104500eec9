/*
 * Feeds `FoundPages` with prepared answers and compares its state and the page numbers it asked
 * for. `service` supplies the answers and keeps the list of requests. The cases cover where paging
 * ends, pages that fail, answers that come too late, and a search that is repeated while its old
 * items are still shown.
 */
import { expect, test } from 'vitest'
import { FoundPages, type VerticalPage } from './foundPages'

/**
 * `numbers(1, 3)` is [3], and `numbers(3)` is [0, 1, 2].
 */
const numbers = (count: number, from = 0) => Array.from({ length: count }, (_, index) => from + index)

/** Answers in the order of the pages, and notes which were asked for. */
function service(pages: (VerticalPage<number> | Error)[]) {
  const asked: number[] = []
  const request = async (page: number) => {
    asked.push(page)
    // The answer depends on how many requests there were, not on the page number. So page 2 can
    // fail at first and succeed when asked for again. A request beyond the prepared answers
    // rejects too.
    const answer = pages[asked.length - 1]
    if (!answer || answer instanceof Error) throw answer ?? new Error('There is no such page')
    return answer
  }
  return { asked, request }
}

test('a short page is the last one of a service that counts none', async () => {
  const found = new FoundPages<number>({ rows: 3, serverSidePaging: false })
  // Three items fill a page of three rows, so page 2 is asked for. Its single item ends the
  // search, and the total is 3 + 1 = 4.
  const { asked, request } = service([{ items: numbers(3) }, { items: numbers(1, 3) }])
  await found.firstLoad(request)
  for (const _ of [1, 2, 3]) await found.loadMore()
  expect(asked).toEqual([1, 2])
  expect(found.state).toMatchObject({ phase: 'shown', items: numbers(4), total: 4 })
})

test('a server that counts its pages is asked for no more than those', async () => {
  const found = new FoundPages<number>({ rows: 3, serverSidePaging: true })
  // One item is fewer than the three rows, yet paging goes on, because here the number of pages
  // decides. The total stays the server's 61 and isn't added up.
  const page = (page: number) => ({ items: numbers(1, page), total: 61, page, pages: 3 })
  const { asked, request } = service([page(1), page(2), page(3)])
  await found.firstLoad(request)
  for (const _ of [1, 2, 3]) await found.loadMore()
  expect(asked).toEqual([1, 2, 3])
  expect(found.state).toMatchObject({ items: [1, 2, 3], total: 61 })
})

test('a page that fails is asked for again, and what is there stays', async () => {
  const found = new FoundPages<number>({ rows: 2, serverSidePaging: false })
  // The failure leaves the current page at 1, so the next `loadMore` asks for page 2 once more.
  const { asked, request } = service([{ items: [1, 2] }, new Error('offline'), { items: [3] }])
  await found.firstLoad(request)
  await found.loadMore()
  expect(found.state).toMatchObject({ phase: 'shown', items: [1, 2], failures: 1, isLoadingMore: false })
  await found.loadMore()
  expect(asked).toEqual([1, 2, 2])
  expect(found.state).toMatchObject({ items: [1, 2, 3], failures: 0 })
})

test('a slow answer to an earlier search changes nothing, and the new one has pages of its own', async () => {
  const found = new FoundPages<number>({ rows: 1, serverSidePaging: false })
  let answer = (_page: VerticalPage<number>) => {}
  const late = new Promise<VerticalPage<number>>(resolve => {
    answer = resolve
  })
  await found.firstLoad(async () => ({ items: [1] }))
  // It isn't awaited: the `firstLoad` below replaces the request before this answer is taken up,
  // so the answer is dropped.
  const slow = found.loadMore()
  const first = found.firstLoad(() => late)
  const { asked, request } = service([{ items: [7] }, { items: [8] }])
  await found.firstLoad(request)
  // The second search is answered when the third is already shown. Its request is no longer the
  // current one, so neither items nor page number change.
  answer({ items: [2] })
  await Promise.all([slow, first])
  await found.loadMore()
  expect(asked).toEqual([1, 2])
  expect(found.state.items).toEqual([7, 8])
})

test('what is asked for anew stays until there is an answer', async () => {
  const found = new FoundPages<number>({ rows: 3, serverSidePaging: false })
  const { request } = service([{ items: [1] }, new Error('offline'), { items: [2] }])
  await found.firstLoad(request)
  const shown: (readonly number[])[] = []
  found.subscribe(() => shown.push(found.state.items))
  // The first repetition fails and the second brings 2. The listener notes the items after each
  // change, so a moment with an empty list would show up in `shown`.
  for (const _ of [1, 2]) await found.firstLoad(() => request(1), true)
  expect(found.state).toMatchObject({ phase: 'shown', items: [2], isOld: false })
  expect(shown).not.toContainEqual([])
})

test('a search that has failed is missing until an answer comes, and is tried once at a time', async () => {
  const found = new FoundPages<number>({ rows: 3, serverSidePaging: false })
  const { asked, request } = service([new Error('no answer'), { items: [1] }])
  await found.firstLoad(request)
  found.tryAgain()
  // The first call marks the search as being asked for before it waits for anything, so this one
  // does nothing.
  found.tryAgain()
  expect(found.state).toMatchObject({ phase: 'loading', isMissing: true })
  await expect.poll(() => found.state).toMatchObject({ phase: 'shown', items: [1], isMissing: false })
  expect(asked).toEqual([1, 1])
})

// Without a list, a total of 0 counts as an empty result just where the server counts its pages.
// Otherwise a missing list is a failure.
test.each([
  ['no list', {}, true, 'failed'],
  ['nothing found', { total: 0 }, true, 'shown'],
  ['nothing found, by a service that counts none', { total: 0 }, false, 'failed'],
  ['an empty list', { items: [] }, false, 'shown'],
])('a first page with %s', async (_, page, serverSidePaging, phase) => {
  const found = new FoundPages<number>({ rows: 3, serverSidePaging })
  await found.firstLoad(async () => page)
  expect(found.state).toMatchObject({ phase, items: [] })
})
