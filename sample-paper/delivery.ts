/** Sends answers: with their length, without a body for HEAD, and as badly as a switch asks for. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as pause } from 'node:timers/promises'
import type { Answer, Question } from './answers.ts'
import { daysSince } from './issueDates.ts'
import { type Fault, faults, ISSUE_FILES } from './switches.ts'

/** Operations that give out an issue or its files. */
const ISSUE_OPERATIONS = new Set([
  ...['adfile', 'base64image', 'zippedimages', 'multizippedimages', 'hrimage', 'zippedhrimages'],
  ...['loadImage', 'page', 'zippedpaper', 'index', 'cdn'],
])

/** How often a request that fails only a few times has failed, by its address without what changes each time. */
const failures = new Map<string, number>()

/** What goes wrong with the answer to this question, if anything. */
export function faultOf({ action, query, paper }: Question): Fault | undefined {
  const named = paper.faults.get(action)
  if (named || !ISSUE_OPERATIONS.has(action)) return named
  const age = daysSince(query.get('issue') ?? '')
  return paper.faults.get(ISSUE_FILES) ?? Object.values(faults).find(fault => fault.daysAgo === age)
}

export async function deliver(
  request: IncomingMessage,
  response: ServerResponse,
  answer: Answer,
  fault?: Fault,
): Promise<void> {
  const due = fault && isDue(fault, request) ? fault : undefined
  if (due?.delay) await pause(due.delay)
  const sent = due?.body ?? (due?.surplus ? withSurplus(`${answer.body}`, due.surplus) : answer.body)
  const whole = typeof sent === 'string' ? Buffer.from(sent) : sent
  const part = answer.type.startsWith('video/') ? partOf(whole, request.headers.range) : undefined
  const body = part?.body ?? whole
  response.writeHead(due?.status ?? (part ? 206 : answer.status) ?? 200, {
    ...answer.headers,
    ...part?.headers,
    'Content-Type': due?.body === undefined ? answer.type : 'text/html',
    'Content-Length': body.length,
  })
  if (request.method === 'HEAD') response.end()
  else if (due?.breaksOff) response.write(body.subarray(0, body.length / 2), () => response.destroy())
  else if (due?.speed) await trickle(response, body, due.speed)
  else response.end(body)
}

function withSurplus(record: string, count: number): string {
  const names = Array.from({ length: count }, (_, index) => [`surplus${index}`, 'x'])
  return JSON.stringify({ ...JSON.parse(record), ...Object.fromEntries(names) })
}

/** iPhones play no film whose server sends it only as a whole. */
function partOf(whole: Uint8Array, range = '') {
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  if (first === undefined) return undefined
  const end = Math.min(Number(last || whole.length - 1), whole.length - 1)
  return {
    body: whole.subarray(Number(first), end + 1),
    headers: { 'Accept-Ranges': 'bytes', 'Content-Range': `bytes ${first}-${end}/${whole.length}` },
  }
}

function isDue(fault: Fault, request: IncomingMessage): boolean {
  if (!fault.times) return true
  const key = `${request.url}`.replace(/([?&](?:t|timepc)=)[^&]*/g, '$1')
  const failed = failures.get(key) ?? 0
  if (failed < fault.times) failures.set(key, failed + 1)
  else failures.delete(key)
  return failed < fault.times
}

const STEPS_PER_SECOND = 10

async function trickle(response: ServerResponse, body: Uint8Array, speed: number): Promise<void> {
  const step = speed / STEPS_PER_SECOND
  for (let sent = 0; sent < body.length && !response.destroyed; sent += step) {
    response.write(body.subarray(sent, sent + step))
    await pause(1000 / STEPS_PER_SECOND)
  }
  response.end()
}
