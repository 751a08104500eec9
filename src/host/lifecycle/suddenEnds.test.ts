/*
 * Starts `suddenEnds.ts` several times in one page, with `localStorage` as the only link between
 * the runs, and checks when a beginning is blamed.
 */
import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => localStorage.clear())

let runs = 0

/** The one before has come to a sudden end. Under a new address browsers load the module anew. */
async function nextRun(article: string): Promise<boolean> {
  const { endsApp }: typeof import('./suddenEnds.ts') = await import(
    /* @vite-ignore */ `./suddenEnds.ts?run=${++runs}`
  )
  return endsApp(article)
}

test('what the app has begun with before two sudden ends in a row is to blame, once', async () => {
  const blamed: boolean[] = []
  // The mark goes 1A, 1B, 1A, 2A: another article starts the count again. The fifth run finds 2A,
  // blames A and removes the mark, so the sixth begins with 1A.
  for (const article of ['A', 'B', 'A', 'A', 'A', 'A']) blamed.push(await nextRun(article))
  expect(blamed).toEqual([false, false, false, false, true, false])
})

test('nothing is to blame when the reader leaves soon', async () => {
  for (let run = 0; run < 4; run++) {
    expect(await nextRun('A')).toBe(false)
    const hidden = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
    document.dispatchEvent(new Event('visibilitychange'))
    hidden.mockRestore()
    // The runs share one `appState`, which tells changes only. Without this return to "active" the
    // next run would hear of no "background", and its mark would stay.
    document.dispatchEvent(new Event('visibilitychange'))
  }
})
