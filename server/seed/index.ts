import { layDocuments } from './documents'
import { layPeople } from './people'
import { layPrices } from './prices'
import { layScenes } from './scenes'

/** A company with people and a working week behind it. */
export function laySampleData(): void {
  layPeople()
  layDocuments()
  layPrices()
  layScenes()
}
