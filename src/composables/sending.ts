/** The pages that are sending something. Nobody leaves them before they have heard of it: what he does next could be overtaken by it. */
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
