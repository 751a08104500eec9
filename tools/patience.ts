/**
 * On a busy machine all can take its time. Waits end as soon as what they wait for is there, and the app itself doesn't go on
 * without what is merely late: `losePatience` is for tests of that.
 */
import { vi } from 'vitest'
import { patience } from '../src/host/patience'

/** In milliseconds. */
const PATIENCE = 30_000

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)

patience.factor = 20
