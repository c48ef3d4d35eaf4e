/** One of the scopes that a list offers in its title. */
export interface DropDownEntry {
  id: string
  content: string
}
