/** An article as a text to read on the device, in the vocabulary of the paper's server. */
import type { Article, Paragraph, Row } from './articles.ts'
import type { Size } from './geometry.ts'
import { escapeHtml } from './layout/paragraph.ts'
import { captions, endings, pictureFirst } from './onScreen.ts'

type ArticlePicture = { file: string; caption?: string; size: Size }

const slot = (place: 'top' | 'mid' | 'bot') => `<p id="articleAds_${place}" style="display:none;"></p>`

export function articleHtml(article: Article, pictures: ArticlePicture[]): string {
  const { id, title, standfirst, by, role, paragraphs, rows } = article
  const middle = Math.ceil(paragraphs.length / 2)
  const shown = pictures.flatMap(({ file, caption = captions[id], size }) => [
    `<img src="${file}" width="${size.width}" height="${size.height}" onload="void 0"/>`,
    caption && paragraph('paragraph', caption),
  ])
  const beginsWithPicture = pictureFirst.includes(id)
  return [
    ...(beginsWithPicture ? shown : [slot('top')]),
    title && titleLine('maintitle', title),
    standfirst && titleLine('subtitle', standfirst),
    by && paragraph('byline', role ? `${by}, ${role}` : by),
    ...(beginsWithPicture ? [] : shown),
    ...paragraphs.slice(0, middle).map(paragraphHtml),
    slot('mid'),
    ...paragraphs.slice(middle).map(paragraphHtml),
    rows && tableHtml(rows),
    endings[id],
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

/** Its words are in an element of their own, by which readers tell how wide it is. */
function titleLine(name: string, text: string): string {
  return `<p class="${name}"><span>${inline(text)}</span></p>`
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
