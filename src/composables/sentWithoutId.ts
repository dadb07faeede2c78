import type { Write } from './write'
import { isEqual } from 'es-toolkit'

/**
 * For a new record that gets its id from the server. When the answer to a try is missing, the record is looked
 * for by its content, and the next try corrects it instead of adding another. Called once, while the page is
 * set up: the function that it returns remembers the last try.
 */
export function sentWithoutId<Body extends object, Found extends { id: string }>(find: (body: Body) => Promise<Found | undefined>) {
  let tried: Body | undefined
  let id: string | undefined

  return <Answer>(body: Body, send: (body: Body, id?: string) => Promise<Answer>): Pick<Write<Answer, Found>, 'send' | 'landed'> => ({
    async send() {
      id ??= tried && (await find(tried))?.id
      tried = body
      return send(body, id)
    },
    landed: async () => isEqual(tried, body) ? find(body) : undefined,
  })
}
