import type { Absence } from './absence'
import { leave } from './leave'
import { trip } from './trip'

/** Which of the twins a screen is about, by its address. */
export const absenceAt = (address: string): Absence => (address.startsWith('Leave/') ? leave : trip)
