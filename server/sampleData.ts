import { areas } from './areas'
import { addSampleLedger } from './ledger/sample'
import { addSamplePeople } from './samplePeople'
import { addOnce } from './store'

/** Adds the sample company with its records of the last year. A used store gets only new samples. */
export function addSampleData(): void {
  addOnce('people', addSamplePeople)
  addOnce('ledger', addSampleLedger)
  for (const { samples = {} } of areas) {
    for (const [name, add] of Object.entries(samples)) addOnce(name, add)
  }
}
