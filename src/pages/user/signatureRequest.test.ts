/*
 * Checks which scanned texts count as signature requests, and that values stay encoded while names
 * that have a value are decoded.
 */
import { expect, test } from 'vitest'
import { signatureRequest } from './signatureRequest'

test.each([
  ['HTTPS://example.com/signature?token=a%3D%3D&type=1', { token: 'a%3D%3D', type: '1' }],
  ['https://example.com/signature', {}],
  ['https://example.com/signature?a=b=c&=lost&alone&%E5%90%8D=1', { a: 'b=c', alone: '', 名: '1' }],
  ['https://example.com/Signature?type=1', undefined],
  ['signature', undefined],
])('%s', (text, request) => {
  expect(signatureRequest(text)).toEqual(request)
})
