/** Whether the texts have these words in them, in capitals or not. */
export function hasWords(texts: (string | null | undefined)[], words: string): boolean {
  return texts.join(' ').toUpperCase().includes(words.toUpperCase())
}
