/** Waits end as soon as what they wait for is there: on a busy machine that can take its time. */
import { vi } from 'vitest'

/** In milliseconds. */
const PATIENCE = 30_000

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE) => waitFor(check, options)
