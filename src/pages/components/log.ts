/** What the samples report goes to the console: only developers open these pages. */
export function log(...results: unknown[]): void {
  // eslint-disable-next-line no-console
  console.log(...results)
}
