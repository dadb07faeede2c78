/** What a filter keeps of something that was chosen. */
export interface Choice<Id = string> {
  id: Id
  name: string
}

/** Filters offer also the routes and employees that are out of use. */
export const ANY_STATUS = { status: null }
