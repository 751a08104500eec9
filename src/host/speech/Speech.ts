/** Reads texts aloud with the device's own voices. */

export interface Speech {
  /**
   * Stops what is being read and begins with this text. `onWord` gets the place at which each word begins. Resolves once
   * the reading has ended in whatever way; at once where the browser has no speech.
   */
  read(text: string, options: { language: string; onWord?: (start: number) => void }): Promise<void>
  stop(): void
}

export const speech: Speech = {
  read(text, { language, onWord }) {
    const engine = window.speechSynthesis as SpeechSynthesis | undefined
    if (!engine) return Promise.resolve()
    engine.cancel()
    return new Promise(resolve => {
      const utterance = new SpeechSynthesisUtterance(text)
      utterance.lang = language
      utterance.onboundary = ({ charIndex }) => onWord?.(charIndex)
      utterance.onend = () => resolve()
      utterance.onerror = () => resolve()
      engine.speak(utterance)
    })
  },
  stop: () => window.speechSynthesis?.cancel(),
}
