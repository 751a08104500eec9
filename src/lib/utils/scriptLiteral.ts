/** A value as it is written into a script. Also safe in a script element of a document. */
export function scriptLiteral(value: unknown): string {
  return (JSON.stringify(value) ?? 'undefined').replaceAll('<', '\\u003c')
}
