import { serveDocuments } from '../documents'
import { kinds } from '../kinds'

kinds.forEach(serveDocuments)
