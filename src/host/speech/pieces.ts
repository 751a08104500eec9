/** Cuts a text into pieces that any voice can read in one go. */

export type Piece = { text: string; start: number }

/** Some 12 seconds. */
const LONGEST = 160

/** Where a voice may pause, best first. */
const PAUSES = [/^.*(?:[.!?;:]\s|[。！？])/s, /^.*(?:,\s|[，、])/s, /^.*\s/s]

export function piecesOf(text: string): Piece[] {
  const pieces: Piece[] = []
  for (let start = 0; start < text.length; ) {
    const piece = text.slice(start, start + lengthOfNext(text.slice(start)))
    // Of one without anything to say, some voices report no end.
    if (/[\p{L}\p{N}]/u.test(piece)) pieces.push({ text: piece, start })
    start += piece.length
  }
  return pieces
}

function lengthOfNext(text: string): number {
  if (text.length <= LONGEST) return text.length
  const room = text.slice(0, LONGEST)
  const pause = PAUSES.map(pattern => pattern.exec(room)).find(Boolean)
  return pause?.[0].length ?? LONGEST
}
