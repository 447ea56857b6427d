import { expect, test } from 'vitest'
import { normalizeFoundUser, normalizeIncomingFriendRequests, normalizeSentFriendRequests } from './friend-request'

test('received requests: each person once, the latest first, without suggestions', () => {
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

test('sent requests go by their key where they name nobody', () => {
  expect(
    normalizeSentFriendRequests({
      a: { displayName: 'An', fReqInfo: { message: 'Hi', time: 1_700_000_000 } },
      b: { userId: 'a', displayName: 'Again' },
      c: 'nonsense',
    }),
  ).toEqual([{ userId: 'a', displayName: 'An', message: 'Hi', time: 1_700_000_000_000 }])
})

test('nothing is an empty list, another shape is refused', () => {
  expect([normalizeIncomingFriendRequests(''), normalizeSentFriendRequests(null)]).toEqual([[], []])
  expect(() => normalizeIncomingFriendRequests({})).toThrow()
  expect(() => normalizeSentFriendRequests([])).toThrow()
})

test('only somebody with an id and a name was found', () => {
  expect(normalizeFoundUser({ uid: 'u', display_name: 'Lan', avatar: 'HTTPS://a.example/l.jpg' })).toEqual({
    uid: 'u',
    name: 'Lan',
    avatar: 'HTTPS://a.example/l.jpg',
  })
  expect([{}, { uid: 'u', display_name: ' ' }, { uid: '', display_name: 'Lan' }, ''].map(normalizeFoundUser)).toEqual(
    Array(4).fill(undefined),
  )
})
