/** One of the scopes that a list offers in its title. */
export interface DropDownEntry {
  id: string
  content: string
}

/** What a list calls the scope that it shows. */
export const nameOfScope = (scopes: DropDownEntry[], scope: string) =>
  scopes.find(({ id }) => id === scope)?.content
