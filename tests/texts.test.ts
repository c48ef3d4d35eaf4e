import { expect, test } from 'vitest'
import { hasEmoji } from '@/parts/form/forms'

test.each([
  ['熔指≥20，230℃，3×5，①→②', false],
  ['PP\t5吨\r\nABS\t2吨', false],
  ['café ■ ½ ™', false],
  ['好😀', true],
  ['注意⚠️', true],
  ['1⃣', true],
])('tells whether %j holds an emoji', (text, holds) => expect(hasEmoji(text)).toBe(holds))
