/**
 * The one loop behind all animations. Each frame has three stages: running steps move numbers, ended animations are
 * told, and whatever watches a changed number is computed. Between animations nothing is scheduled.
 */
import type { AnimatedNumber } from './Clock.ts'

type Step = (time: number) => boolean
type Computation = { numbers: readonly AnimatedNumber[]; compute: () => void; due: boolean }

const steps = new Set<Step>()
const computations = new Set<Computation>()
const endings: (() => void)[] = []
let scheduled = false

export function runEachFrame(step: Step): () => void {
  // A caller may run the same function twice.
  const entry: Step = time => step(time)
  steps.add(entry)
  schedule()
  return () => steps.delete(entry)
}

export function watchChanges(numbers: readonly AnimatedNumber[], compute: () => void): () => void {
  const computation = { numbers, compute, due: false }
  computations.add(computation)
  return () => computations.delete(computation)
}

export function reportChange(number: AnimatedNumber): void {
  for (const computation of computations) {
    if (!computation.numbers.includes(number)) continue
    computation.due = true
    schedule()
  }
}

/** Runs once this frame's numbers have moved, so what it sets is still drawn in the same frame. */
export function afterSteps(ending: () => void): void {
  endings.push(ending)
}

function schedule() {
  if (scheduled) return
  scheduled = true
  requestAnimationFrame(runFrame)
}

function runFrame(time: number) {
  for (const step of [...steps]) if (steps.has(step) && !attempt(() => step(time))) steps.delete(step)
  for (const ending of endings.splice(0)) attempt(ending)
  for (const computation of [...computations]) if (computation.due) compute(computation)
  scheduled = false
  // What changed a number that an earlier computation watches is seen by that one in the next frame.
  if (steps.size > 0 || [...computations].some(({ due }) => due)) schedule()
}

function compute(computation: Computation) {
  computation.due = false
  attempt(computation.compute)
}

/** One failing animation must not stop the others. */
function attempt<T>(work: () => T): T | undefined {
  try {
    return work()
  } catch (error) {
    reportError(error)
    return undefined
  }
}
