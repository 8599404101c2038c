import type { DocumentKind } from '../documents'

export const kinds: DocumentKind[] = []
