/**
 * The questions under way to papers' servers whether their setups have changed. The app's root asks them; who would choose
 * otherwise with the answer, such as the issue for a new morning, can wait for it here.
 */
import type { PSetup } from './Services'

const underWay = new Map<string, Promise<unknown>>()

/** Gives the check back. */
export function noteCheck<Update>({ storageKey = '' }: PSetup, check: Promise<Update>): Promise<Update> {
  underWay.set(storageKey, check)
  const forget = () => {
    if (underWay.get(storageKey) === check) underWay.delete(storageKey)
  }
  check.then(forget, forget)
  return check
}

/** At once when nobody asks. Never fails. */
export async function untilChecked({ storageKey = '' }: PSetup): Promise<void> {
  await underWay.get(storageKey)?.catch(() => {})
}
