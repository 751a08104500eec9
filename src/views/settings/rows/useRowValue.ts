/** What a row shows: first what it was made with, from then on what its own actions give back. */
import { useEffect, useEffectEvent, useState } from 'react'
import { Logger } from '../../../lib/utils/Logger'

export type Question<Value> = () => Value | Promise<Value>

/** `pending` stands there until a question is answered. Of several actions the one that ends last counts. */
export function useRowValue<Value>(start: Value | Question<Value>, pending: Value) {
  const isQuestion = typeof start === 'function'
  const [value, setValue] = useState(isQuestion ? pending : start)

  /** What fails leaves the row as it was. */
  const follow = async (action: Question<Value>) => {
    try {
      const next = await action()
      setValue(() => next)
    } catch (error) {
      Logger.warn('A setting stays as it was:', error)
    }
  }
  const ask = useEffectEvent(() => {
    if (isQuestion) follow(start as Question<Value>)
  })
  useEffect(() => ask(), [])

  return [value, follow] as const
}
