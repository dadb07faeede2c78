/** What a filter keeps of something that was chosen. */
export interface Choice<Id = string> {
  id: Id
  name: string
}
