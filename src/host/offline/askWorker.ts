/** The service worker's answer; undefined without a worker, or when it takes too long. */
export function askWorker<Answer>(
  worker: ServiceWorker | null | undefined,
  question: unknown,
  longestAnswer: number,
): Promise<Answer | undefined> {
  if (!worker) return Promise.resolve(undefined)
  const { port1, port2 } = new MessageChannel()
  worker.postMessage(question, [port2])
  return new Promise(resolve => {
    port1.onmessage = ({ data }) => resolve(data)
    setTimeout(resolve, longestAnswer)
  })
}
