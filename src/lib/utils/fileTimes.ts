/**
 * The times that servers give their files. A time is only compared with others of its server, so each may count as it likes;
 * but one that lies ahead would be newer than all that follow.
 */

/** Milliseconds by which clocks may differ. */
const TOLERANCE = 86_400_000

/** Tells whether it can be one of today or of the past. */
export function isPlausibleTime(time: number): boolean {
  const limit = new Date(Date.now() + TOLERANCE)
  const forms = [
    Math.floor(limit.getTime() / 1000),
    limit.getTime(),
    // Such as 20240305120000
    Number(limit.toISOString().replace(/\D/g, '').slice(0, 14)),
  ]
  const length = (value: number) => String(value).length
  const alike = forms.find(form => length(form) >= length(time))
  return alike !== undefined && time <= alike
}
