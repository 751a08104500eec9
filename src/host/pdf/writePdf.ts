/** A small PDF for tests: pages of 200 x 300 points with the given drawing operators. */
export function writePdf(...pages: string[]): Uint8Array {
  const font = '/Font << /F1 << /Type /Font /Subtype /Type1 /BaseFont /ZapfDingbats >> >>'
  // Objects 1 and 2 are the catalog and the page tree; after them each page takes two numbers, 3
  // and 4 for the first. The order in objects has to match.
  const kids = pages.map((_, index) => `${3 + 2 * index} 0 R`)
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Kids [${kids.join(' ')}] /Count ${pages.length} /MediaBox [0 0 200 300] /Resources << ${font} >> >>`,
    ...pages.flatMap((content, index) => [
      `<< /Type /Page /Parent 2 0 R /Contents ${4 + 2 * index} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let text = '%PDF-1.4\n'
  const places = objects.map((object, index) => {
    // Counts characters where the format wants bytes, so the content has to be ASCII.
    const start = text.length
    text += `${index + 1} 0 obj\n${object}\nendobj\n`
    // An entry must be exactly 20 bytes long, hence the space before the line break.
    return `${String(start).padStart(10, '0')} 00000 n \n`
  })
  // One more for the free entry 0.
  const size = objects.length + 1
  text += `xref\n0 ${size}\n0000000000 65535 f \n${places.join('')}trailer\n<< /Size ${size} /Root 1 0 R >>\n`
  return new TextEncoder().encode(`${text}startxref\n${text.indexOf('xref\n')}\n%%EOF`)
}
