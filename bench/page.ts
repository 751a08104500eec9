import type { Benchmark, BenchmarkContext } from './Benchmark.ts'

const files = import.meta.glob<Benchmark>('./*.bench.ts', { import: 'default' })

/** Loads no more than the one that is asked for. */
const loadBenchmark = (file: string) =>
  files[`./${file}`]?.() ?? Promise.reject(new Error(`There is no ${file}`))

export type BenchmarkPage = BenchmarkContext & { loadBenchmark: typeof loadBenchmark }

Object.assign(globalThis, { loadBenchmark })
