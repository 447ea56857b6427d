import { expect, test } from 'vitest'
import { normalizeFoundUser, normalizeIncomingFriendRequests, normalizeSentFriendRequests } from './friend-request'

test('lists each received request once, the latest first, and no suggestions', () => {
  const requests = normalizeIncomingFriendRequests([
    { recommType: 1, userId: 'suggested', displayName: 'S' },
    { recommType: 2, userId: 'a', displayName: 'An', zaloName: 'An', recommTime: 1_700_000_000 },
    { recommType: 2, userId: ' b ', displayName: '', zaloName: 'Bình', recommTime: 1_700_000_001_000 },
    { recommType: 2, userId: 'a', displayName: 'Again' },
    { recommType: 2, userId: 'c', displayName: 'Chi', zaloName: 'chi.99', avatar: 'javascript:alert(1)' },
    { recommType: 2, userId: 7 },
    [],
  ])
  expect(requests).toEqual([
    { userId: 'b', displayName: 'Bình', time: 1_700_000_001_000 },
    { userId: 'a', displayName: 'An', time: 1_700_000_000_000 },
    { userId: 'c', displayName: 'Chi', zaloName: 'chi.99' },
  ])
})

test.each([
  [{ message: ' Hi ' }, 'Hi'],
  ['{"message":"Hi"}', 'Hi'],
  ['Hi', 'Hi'],
  ['{"message":', undefined],
  ['["Hi"]', undefined],
  ['{"message":["Hi"]}', undefined],
  [null, undefined],
])('the message in %o is %o', (recommInfo, message) => {
  expect(normalizeIncomingFriendRequests([{ recommType: 2, userId: 'a', recommInfo }])[0]?.message).toBe(message)
})

test('uses the key of a sent request if it contains no user id', () => {
  expect(
    normalizeSentFriendRequests({
      a: { displayName: 'An', fReqInfo: { message: 'Hi', time: 1_700_000_000 } },
      b: { userId: 'a', displayName: 'Again' },
      c: 'nonsense',
    }),
  ).toEqual([{ userId: 'a', displayName: 'An', message: 'Hi', time: 1_700_000_000_000 }])
})

test('treats an empty response as an empty list, and rejects other shapes', () => {
  expect([normalizeIncomingFriendRequests(''), normalizeSentFriendRequests(null)]).toEqual([[], []])
  expect(() => normalizeIncomingFriendRequests({})).toThrow()
  expect(() => normalizeSentFriendRequests([])).toThrow()
})

test('ignores a found user without an id or a name', () => {
  expect(normalizeFoundUser({ uid: 'u', display_name: 'Lan', avatar: 'HTTPS://a.example/l.jpg' })).toEqual({
    uid: 'u',
    name: 'Lan',
    avatar: 'HTTPS://a.example/l.jpg',
  })
  expect([{}, { uid: 'u', display_name: ' ' }, { uid: '', display_name: 'Lan' }, ''].map(normalizeFoundUser)).toEqual(
    Array(4).fill(undefined),
  )
})
