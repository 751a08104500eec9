/**
 * Pages of the app's own server that a web view shows, whatever led there, are none of the app: its origin opens all that
 * the reader has stored.
 */
export async function withoutOrigin(page: Promise<Response>): Promise<Response> {
  const answer = await page
  // Its target is asked for in its turn.
  if (answer.type === 'opaqueredirect') return answer
  const { status, statusText } = answer
  const headers = new Headers(answer.headers)
  headers.append('Content-Security-Policy', 'sandbox allow-scripts allow-forms')
  return new Response(answer.body, { status, statusText, headers })
}
