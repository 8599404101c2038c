import { areas } from './areas'
import { layLedger } from './ledger/sample'
import { layPeople } from './samplePeople'
import { layOnce } from './store'

/** A company with people and a working year behind it; whoever has data already gets what is new. */
export function laySampleData(): void {
  layOnce('people', layPeople)
  layOnce('ledger', layLedger)
  for (const { samples = {} } of areas) for (const [set, lay] of Object.entries(samples)) layOnce(set, lay)
}
