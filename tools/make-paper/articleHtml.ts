/** An article as a text to read on the device, in the vocabulary of the paper's server. */
import type { Article, Paragraph, Row } from './articles.ts'
import type { Size } from './geometry.ts'
import { escapeHtml } from './layout/paragraph.ts'

type ArticlePicture = { file: string; caption?: string; size: Size }

const slot = (place: 'top' | 'mid' | 'bot') => `<p id="articleAds_${place}" style="display:none;"></p>`

export function articleHtml(article: Article, pictures: ArticlePicture[]): string {
  const { title, standfirst, by, role, paragraphs, rows } = article
  const middle = Math.ceil(paragraphs.length / 2)
  return [
    slot('top'),
    title && paragraph('maintitle', title),
    standfirst && paragraph('subtitle', standfirst),
    by && paragraph('byline', role ? `${by}, ${role}` : by),
    ...pictures.flatMap(({ file, caption, size }) => [
      `<img src="${file}" width="${size.width}" height="${size.height}" onload="void 0"/>`,
      caption && paragraph('paragraph', caption),
    ]),
    ...paragraphs.slice(0, middle).map(paragraphHtml),
    slot('mid'),
    ...paragraphs.slice(middle).map(paragraphHtml),
    rows && tableHtml(rows),
    slot('bot'),
  ]
    .filter(Boolean)
    .join('')
}

/** The parts of a story that goes on elsewhere, one after the other. */
export function joinParts(parts: string[]): string {
  return parts.join('<br/><hr/>')
}

function paragraphHtml({ kind, text }: Paragraph): string {
  if (kind === 'crosshead') return paragraph('abody', `**${text}**`)
  return paragraph(kind === 'quote' ? 'quote' : 'abody', text)
}

function paragraph(name: string, text: string): string {
  return `<p class="${name}">${inline(text)}</p>`
}

function tableHtml(rows: Row[]): string {
  const lines = rows.map(({ isHead, cells }) => {
    const cell = isHead ? 'th' : 'td'
    return `<tr>${cells.map(text => `<${cell}>${inline(text)}</${cell}>`).join('')}</tr>`
  })
  return `<table>${lines.join('')}</table>`
}

function inline(text: string): string {
  return escapeHtml(text)
    .replace(/\*\*([^*]+)\*\*/g, '<b>$1</b>')
    .replace(/_([^_]+)_/g, '<i>$1</i>')
}
