import { areas } from './areas'
import { addSampleLedger } from './ledger/sample'
import { addSamplePeople } from './samplePeople'
import { addOnce } from './store'

/** A company with people and a working year behind it; whoever has data already gets what is new. */
export function addSampleData(): void {
  addOnce('people', addSamplePeople)
  addOnce('ledger', addSampleLedger)
  for (const { samples = {} } of areas) for (const [set, lay] of Object.entries(samples)) addOnce(set, lay)
}
