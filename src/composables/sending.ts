/** The pages that are sending something. None can be left before the answer: what the user does next could reach the server first. */
const pages: unknown[] = []

export const isSending = (page: unknown) => pages.includes(page)

export async function whileSending<Result>(page: unknown, step: () => Promise<Result>): Promise<Result> {
  pages.push(page)
  try {
    return await step()
  }
  finally {
    pages.splice(pages.indexOf(page), 1)
  }
}
