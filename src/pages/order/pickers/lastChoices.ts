/** What was chosen last stands first; no name stands there twice. */
export const withLatest = <Choice>(
  latest: Choice,
  earlier: Choice[],
  nameOf: (choice: Choice) => string,
  most: number,
) => [latest, ...earlier.filter(choice => nameOf(choice) !== nameOf(latest))].slice(0, most)
