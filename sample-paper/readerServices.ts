/** Services around reading: translation, sharing, towns, and what the app reports. */
import { failure, json, type Operation, text } from './answers.ts'
import { findPages } from './fileNames.ts'
import { addressLinks } from './issues.ts'

const LANGUAGES = [
  { language: 'de', name: 'Deutsch' },
  { language: 'it', name: 'Italiano' },
]

/**
 * Offers the same table that translateArticle looks its target up in, so a language added there is
 * both listed and accepted.
 */
export const translationLanguages: Operation = () => json({ languages: LANGUAGES })

/** The sample paper can't translate: it gives the article back with a note that says so, in the form of a translation. */
export const translateArticle: Operation = question => {
  const { query } = question
  const [page] = findPages(question, 'filename')
  const language = LANGUAGES.find(({ language }) => language === query.get('target'))
  const { articles } = addressLinks(page, query.get('issue') ?? '', question)
  // Query values are text, so the id is made text before it is compared. A missing artid is null
  // and equals no id, which leads to the 404 below.
  const article = articles.find(({ xmlId }) => `${xmlId}` === query.get('artid'))
  if (!language || !article) return failure(404, 'There is no such article or language.')
  return json({ text: banner(language.name) + article.html })
}

/** A picture, as translated texts begin with one. */
function banner(language: string): string {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="24"><text y="18" font-family="sans-serif" fill="#a3271c">${language}</text></svg>`
  // The drawing holds double quotes and a "#". Unescaped, the quotes would end the src attribute
  // in the tag below, and the "#" would cut the address short.
  const source = `data:image/svg+xml,${encodeURIComponent(drawing)}`
  return `<div id="image_div_translation"><img src="${source}" width="160" height="24"/></div>`
}

/** The share's id names the article, so that nothing needs to be kept. */
export const shareArticle: Operation = ({ query, paper, pagesOrigin }) => {
  if (paper.is('share-fails')) return json({ error: 1 })
  if (paper.is('shared-out')) return json({ error: 2 })
  // A missing key becomes an empty part, so both hyphens stay: issue 7 and filename A01_0.pdf.0
  // without an article give "7-A01_0.pdf.0-".
  const [issue, filename, article] = ['issue', 'filename', 'article'].map(key => query.get(key) ?? '')
  const shareid = [issue, filename, article].join('-')
  if (paper.is('bare-shares')) return json({ shareid })
  const address = `${pagesOrigin}/publink.html?shareid=${encodeURIComponent(shareid)}`
  return json({ shareid, publinkURL: address, publinkShortURL: address })
}

const TOWNS = [
  { city: 'Port Ellory', state: 'EL', zip: '1', lat: 41.9, lng: 12.5 },
  { city: 'Great Marl', state: 'EL', zip: '12', lat: 42.03, lng: 12.38 },
  { city: 'Brackenby', state: 'EL', zip: '21', lat: 42.22, lng: 12.32 },
  { city: 'Staithby', state: 'EL', zip: '23', lat: 42.29, lng: 12.23 },
  { city: 'Tarnhead', state: 'EL', zip: '30', lat: 42.49, lng: 12.11 },
]

export const findTowns: Operation = ({ query }) => {
  const wording = (query.get('wording') ?? '').toLowerCase()
  // Only the beginning of a name counts: "gr" finds Great Marl, "marl" finds nothing. Empty or
  // missing wording gives back the whole list.
  return json(TOWNS.filter(({ city }) => city.toLowerCase().startsWith(wording)))
}

export const closestTown: Operation = ({ query }) => {
  // A missing coordinate counts as 0, because Number(null) is 0.
  const [lat, lon] = [Number(query.get('lat')), Number(query.get('lon'))]
  // Measured in degrees, as on a flat map. For 42.25 and 12.3, Brackenby is about 0.04 away and
  // Staithby about 0.08, so Brackenby wins.
  const distance = (town: (typeof TOWNS)[number]) => Math.hypot(town.lat - lat, town.lng - lon)
  // The comparison is strict, so of two towns equally far away the earlier one in the table stays.
  return json(TOWNS.reduce((closest, town) => (distance(town) < distance(closest) ? town : closest)))
}

export const storeMetadata: Operation = ({ query, pagesOrigin }) => {
  return json({
    error: 0,
    reviewRatingUrl: `${pagesOrigin}/rating.html?app=${encodeURIComponent(query.get('bundleId') ?? '')}`,
  })
}

/** Run logs and session reports are looked at, and not kept. */
export const takeRunLog: Operation = ({ body }) => {
  // The upload is not taken apart: the raw bytes are searched for the field's name as a multipart
  // form writes it.
  return body.includes('name="uploadedfile"') ? text('') : failure(400, 'There is no file "uploadedfile".')
}

export const takeSessionReport: Operation = ({ body }) => {
  const form = new URLSearchParams(body.toString())
  // Both fields must be there, but their values are not looked at, so empty ones pass too.
  return form.has('sessionId') && form.has('report') ? text('') : failure(400, 'There is no report.')
}
