/*
 * Passes HTML through sanitise and compares the whole result, first for markup that must stay and
 * then for markup that must change.
 */
import { expect, test } from 'vitest'
import { sanitise } from './html'

// The comparison is exact, so these texts are written just as the browser serialises them, down to
// the spaces and the last semicolon in a style.
test.each([
  '<p style="color: rgb(255, 0, 0); text-align: center;">待办 <strong>三</strong> 项</p>',
  '<ol start="2"><li><u>交接</u></li></ol><table><tbody><tr><td colspan="2">合同</td></tr></tbody></table>',
  '<img src="https://example.com/a.png" alt="图" width="80"><img src="/trans-api/common/download?fileKey=a">',
])('formatting stays: %s', html => {
  expect(sanitise(html)).toBe(html)
})

// A form loses its tags but keeps the text within, whereas a script or style loses its content
// too. A link's own rel is overwritten, and a link without a web address stays as an element
// without href.
test.each([
  ['<img src="x" onerror="alert(1)">', '<img src="x">'],
  ['<script>alert(1)</script><style>*{display:none}</style>好', '好'],
  ['<form action="/x"><input name="a"><button>登录</button></form>', '登录'],
  ['<svg onload="alert(1)"></svg><iframe src="https://example.com"></iframe>', ''],
  ['<a href="javascript:alert(1)">看</a>', '<a>看</a>'],
  [
    '<a href="https://example.com" rel="opener">看</a>',
    '<a href="https://example.com" target="_blank" rel="noopener noreferrer">看</a>',
  ],
  [
    '<p style="position: fixed; top: 0px; background-image: url(https://example.com/a); color: red">顶</p>',
    '<p style="color: red;">顶</p>',
  ],
  [null, ''],
])('%s becomes %s', (html, expected) => {
  expect(sanitise(html)).toBe(expected)
})
