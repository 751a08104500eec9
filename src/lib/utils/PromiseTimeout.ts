import { patience } from '../../host/patience'

/** Rejects when the promise is not settled in time. What it stands for goes on nevertheless. */
export function PromiseTimeout<Result>(promise: Promise<Result>, milliseconds: number): Promise<Result> {
  let timer: ReturnType<typeof setTimeout>
  const limit = milliseconds * patience.factor
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`No result within ${limit} ms`)), limit)
  })
  return Promise.race([promise, late]).finally(() => clearTimeout(timer))
}
