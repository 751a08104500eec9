/**
 * Reads the written articles. A file in `articles/` holds those of one page, each beginning with "# id" and lines of
 * facts about it. In the paragraphs that follow, "## " marks a crosshead and "> " a quotation to be set large; "==="
 * begins the part that stands on another page. Words can be _slanted_ or **strong**.
 */
import { readdirSync, readFileSync } from 'node:fs'

const FACTS = [
  'kicker',
  'title',
  'standfirst',
  'by',
  'role',
  'picture',
  'caption',
  'type',
  /** The article in whose midst this one stands. */
  'childOf',
  /** The word under which a story goes on elsewhere. */
  'slug',
  /** An article on another page to which this one only points. */
  'leadsTo',
] as const

/** A line of a table; its first line may name the columns. */
export type Row = { isHead: boolean; cells: string[] }
export type Paragraph = { kind: 'text' | 'crosshead' | 'quote'; text: string }

export type Article = {
  id: string
  paragraphs: Paragraph[]
  rows?: Row[]
  /** The article of which this is the next part, and that which is the next part of this one. */
  continues?: string
  continuedBy?: string
  /** The pages on which those stand. */
  comesFrom?: string
  goesOn?: string
} & { [fact in Fact]?: string }

type Fact = (typeof FACTS)[number]

export function readArticles(): Map<string, Article> {
  const folder = new URL('articles/', import.meta.url)
  const articles = readdirSync(folder)
    .sort()
    .flatMap(file => readFileSync(new URL(file, folder), 'utf8').split(/^# /m).slice(1))
    .flatMap(parseArticle)
  return new Map(articles.map(article => [article.id, article]))
}

/** The second part of "bridge" is the article "bridge+", the third "bridge++". */
function parseArticle(source: string): Article[] {
  const [id = '', ...rest] = source.trim().split('\n')
  const parts = rest.join('\n').split(/^===$/m)
  const idOf = (part: number) => id + '+'.repeat(part)
  const all = parts.map((part, i) => ({
    ...parsePart(idOf(i), part),
    ...(i > 0 && { continues: idOf(i - 1) }),
    ...(i < parts.length - 1 && { continuedBy: idOf(i + 1) }),
  }))
  return all.map(article => ({ ...article, ...(all[0]?.slug && { slug: all[0].slug }) }))
}

function parsePart(id: string, source: string): Article {
  const facts: Partial<Article> = {}
  const text = source.replace(/^(\w+): (.*)$/gm, (line, name: Fact, value) => {
    if (!FACTS.includes(name)) return line
    facts[name] = value.trim()
    return ''
  })
  if (facts.type === 'Table') {
    return { id, ...facts, paragraphs: [], rows: text.split('\n').filter(Boolean).map(parseRow) }
  }
  const paragraphs = text.split(/\n\s*\n/).map(paragraph => paragraph.trim().replace(/\s*\n\s*/g, ' '))
  return { id, ...facts, paragraphs: paragraphs.filter(Boolean).map(parseParagraph) }
}

function parseRow(line: string): Row {
  return {
    isHead: line.startsWith('## '),
    cells: line
      .replace('## ', '')
      .split('|')
      .map(cell => cell.trim()),
  }
}

function parseParagraph(text: string): Paragraph {
  if (text.startsWith('## ')) return { kind: 'crosshead', text: text.slice(3) }
  if (text.startsWith('> ')) return { kind: 'quote', text: text.slice(2) }
  return { kind: 'text', text }
}
