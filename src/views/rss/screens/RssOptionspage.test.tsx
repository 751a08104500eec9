/*
 * Renders the options page in a browser and hands commands straight to its `handleLocals`, then
 * looks at the document to see whether the iframe has stayed or gone.
 */
import { createRef } from 'react'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { locals, tabs } from '../../../lib/config/OptionspageUtils'
import { openPaper } from '../../../lib/core/testPaper'
import { LoginManager } from '../../../lib/user/LoginManager'
import { RssOptionspage } from './RssOptionspage'

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => vi.restoreAllMocks())

test('the paper’s page can log the reader out, and close itself', async () => {
  // Stands in for the real logout, so no session is touched; `restoreAllMocks` takes it away after
  // the test.
  const logout = vi.spyOn(LoginManager, 'logout').mockResolvedValue(undefined as never)
  const host = createRef<RssOptionspage>()
  await render(<RssOptionspage ref={host} tab={tabs.login} />)
  const ask = (domain: string) => host.current?.handleLocals({ domain, getParams: {} } as never)
  await ask(locals.LOGOUT)
  expect(logout).toHaveBeenCalledOnce()
  expect(document.querySelector('iframe')).not.toBeNull()
  await ask('closeOptionPage')
  // Polled, since closing only empties the address in the state.
  await expect.poll(() => document.querySelector('iframe')).toBeNull()
})
