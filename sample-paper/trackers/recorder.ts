/**
 * Takes what trackers report, under "/trackers/" on the second port, and shows it at "/trackers/seen.json". The scripts
 * of tracking services that a page can load from here report to the same place.
 */
import { readFileSync } from 'node:fs'
import { type Answer, javascript, json, type Question, text } from '../answers.ts'
import { entry } from '../switches.ts'

type Report = { to: string; query: Record<string, string>; body: string }

/** Newest last. */
const seen: Report[] = []
const MOST_KEPT = 500

const script = (name: string) => {
  const source = readFileSync(new URL(name, import.meta.url), 'utf8')
  return () => javascript(source)
}

const FILES: Record<string, () => Answer> = {
  'seen.json': () => json(seen),
  'gtag/js': script('./tag.js'),
  'firebasejs/9.22.1/firebase-app.js': script('./firebaseApp.js'),
  'firebasejs/9.22.1/firebase-analytics.js': script('./firebaseAnalytics.js'),
}

export function recorder({ path, query, body }: Question): Answer {
  const to = path.replace('/trackers/', '')
  const answer = entry(FILES, to)
  if (answer) return answer()
  seen.push({ to, query: Object.fromEntries(query), body: body.toString() })
  if (seen.length > MOST_KEPT) seen.shift()
  return { ...text(''), status: 204 }
}
