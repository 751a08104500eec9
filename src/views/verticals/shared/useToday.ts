import { useEffect, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { dayText } from '../../../lib/verticals/shared/timeRanges'

/** Another text when the reader comes back on another day: lists can stay open for long. */
export function useToday(): string {
  const [today, setToday] = useState(() => dayText())
  useEffect(() => {
    const listener = EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', () => setToday(dayText()))
    return () => EventRegister.rm(listener)
  }, [])
  return today
}
