/**
 * Finds the pages that a request names: encrypted under the key `cc` with the issue's secret, or in the clear under a
 * key of the operation's own and then, on the CDN, with a checksum of the file times under `ts`.
 */
import { createDecipheriv, createHash } from 'node:crypto'
import { failure, instead, type Question } from './answers.ts'
import { findIssue, type Issue, type IssuePage, issuePages } from './issues.ts'
import { editions } from './printedFiles.ts'
import { refusalOf, refuse } from './readers.ts'

/** In the order of the names. */
export function findPages(
  question: Question,
  key: string,
  nameOf = (page: IssuePage) => page.filename,
): [IssuePage, ...IssuePage[]] {
  const { query, paper } = question
  const refused = refusalOf(question)
  if (refused) instead(refuse(refused))
  const issue = findIssue(query, paper) ?? instead(failure(404, 'There is no such issue.'))
  const all = editions.flatMap(({ name }) => issuePages(issue, name, paper))
  const [first, ...others] = readNames(question, key, issue).map(
    name => all.find(page => nameOf(page) === name) ?? instead(failure(404, 'There is no such page.')),
  )
  if (!first) instead(failure(404, 'No page is named.'))
  checkFileTimes(
    question,
    [first, ...others].map(({ mtime }) => mtime),
  )
  return [first, ...others]
}

/** What stands under `cc`, or else under the key. */
export function readNames({ query }: Question, key: string, issue: Issue): string[] {
  const encrypted = query.get('cc')
  const plain = issue.insistsOnSecret ? undefined : query.get(key)
  const names = encrypted === null ? plain : decrypt(encrypted, issue.secret)
  return names?.split(',') ?? instead(failure(403, 'Names must be encrypted with the secret of the issue.'))
}

/** Only names in the clear need a checksum, and only on the CDN. */
export function checkFileTimes({ query, onCdn }: Question, fileTimes: string[]): void {
  if (!onCdn || query.has('cc')) return
  const checksum = digest('md5', fileTimes.map(time => `,${unixForm(time)}`).join(''))
  if (query.get('ts') !== checksum) instead(failure(403, 'The checksum of the file times is wrong.'))
}

/** In Base64 twice, around AES-256-CBC. Key and IV are the first digits of the digests of the secret's two parts. */
function decrypt(names: string, secret: string): string | undefined {
  const [key = '', iv = ''] = secret.split('|').map(part => digest('sha256', part))
  const cipher = createDecipheriv('aes-256-cbc', key.slice(0, 32), iv.slice(0, 16))
  try {
    const data = Buffer.from(Buffer.from(names, 'base64').toString('latin1'), 'base64')
    return Buffer.concat([cipher.update(data), cipher.final()]).toString()
  } catch {
    return undefined
  }
}

/** Even seconds, the grain of MS-DOS times: eight hexadecimal digits are such a time, anything else is decimal. */
function unixForm(fileTime: string): string {
  if (fileTime.length !== 8) {
    const seconds = Number.parseInt(fileTime, 10) || 0
    return `${seconds - (seconds % 2)}`.padStart(6, '0')
  }
  const time = Number.parseInt(fileTime, 16)
  const bits = (from: number, count: number) => (time >>> from) & ((1 << count) - 1)
  const day = [1980 + bits(25, 7), bits(21, 4) - 1, bits(16, 5)] as const
  return `${Date.UTC(...day, bits(11, 5), bits(5, 6), 2 * bits(0, 5)) / 1000}`
}

function digest(algorithm: 'md5' | 'sha256', text: string): string {
  return createHash(algorithm).update(text).digest('hex')
}
