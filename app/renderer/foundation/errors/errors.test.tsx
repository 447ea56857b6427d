import { beforeAll, describe, expect, test } from 'vitest'
import english from '@/texts/common.en'
import vietnamese from '@/texts/common.vi'
import { ApiError, LostResponseError } from '../connection/api-error'
import { translatorReady } from '../texts/translator'
import { describeError, quoteError } from './describe-error'
import { formatAgentError } from './format-agent-error'
import { getErrorMessage, getMutationErrorMessage } from './get-error-message'

beforeAll(() => translatorReady)

const { errors } = english

test('getErrorMessage hides internal errors of the backend', () => {
  expect(getErrorMessage(new ApiError('INTERNAL', 'nil pointer'))).toBe(errors.serverError)
  expect(getErrorMessage(new ApiError('UNAVAILABLE', 'WebSocket not connected'))).toBe(errors.serverError)
  expect(getErrorMessage(new ApiError('HTTP_ERROR', ' '))).toBe(errors.serverError)
  expect(getErrorMessage('a text')).toBe(errors.serverError)
  expect(getErrorMessage(new ApiError('HTTP_ERROR', 'Payload Too Large'))).toBe('Payload Too Large')
  expect(getErrorMessage(new ApiError('ALREADY_EXISTS', 'This key is taken'))).toBe('This key is taken')
  expect(getErrorMessage(new Error('Out of paper'))).toBe('Out of paper')
})

test('getMutationErrorMessage has a text of its own for a lost response', () => {
  const lost = new LostResponseError('NETWORK_ERROR', 'Cannot connect to server. Check if the gateway is running.')
  expect(getMutationErrorMessage(lost)).toBe(english.responseLost.message)
  expect(getMutationErrorMessage(new ApiError('ALREADY_EXISTS', 'This key is taken'))).toBe('This key is taken')
})

describe('describeError', () => {
  test.each([
    [new TypeError('Failed to fetch'), errors.network],
    ['Request aborted', errors.network],
    [{ message: 'Upload aborted by the server', status: 507 }, 'Upload aborted by the server'],
    [new ApiError('NETWORK_ERROR', 'Cannot connect to server. Check if the gateway is running.'), errors.network],
    [new ApiError('UNAVAILABLE', 'WebSocket not connected'), errors.network],
    [new ApiError('UNAVAILABLE', 'The connection closed before the response arrived'), errors.network],
    [new ApiError('AGENT_TIMEOUT', 'agents.list timed out after 30000ms'), errors.timeout],
    ['context deadline exceeded', errors.timeout],
    [{ message: 'x', response: { status: 504 } }, errors.timeout],
    ['Token expired', errors.unauthorized],
    [{ message: 'x', status: 403 }, errors.forbidden],
    ['Agent not found', errors.notFound],
    ['duplicate key value violates unique constraint', errors.conflict],
    ['relation "agents" does not exist', errors.serverError],
    ['null value in column tenant_id', errors.serverError],
    ['The file is an executable', 'The file is an executable'],
    ['The connection is not stable', 'The connection is not stable'],
    [{ response: { data: { message: 'From the response' } }, message: 'own' }, 'From the response'],
    [{ response: { data: { error: 'Its error' } } }, 'Its error'],
    [{ message: 'own' }, 'own'],
    [new Error(''), errors.unknown],
    [undefined, errors.unknown],
    ['a'.repeat(200), 'a'.repeat(200)],
    ['a'.repeat(201), `${'a'.repeat(200)}...`],
  ])('describes %o as "%s"', (failure, text) => {
    expect(describeError(failure)).toBe(text)
  })

  test.each([
    ['Template "task" not found', 'Template "task" not found'],
    ['Forbidden for guests', 'Forbidden for guests'],
    [new ApiError('UNAVAILABLE', 'WebSocket not connected'), errors.network],
    ['relation "agents" does not exist', errors.serverError],
  ])('%o is quoted as "%s"', (failure, text) => {
    expect(quoteError(failure)).toBe(text)
  })

  test.each([...Object.values(errors), ...Object.values(vietnamese.errors)])('keeps its own text "%s"', (text) => {
    expect(describeError(text)).toBe(text)
  })
})

test.each([
  ['Error 400: prompt is too long: 210000 tokens', errors.contextOverflow],
  [{ status: 429, message: 'slow down' }, errors.rateLimit],
  ['Invalid API key provided', errors.auth],
  ['context deadline exceeded', errors.timeout],
  ['overloaded_error', errors.overloaded],
  ['messages.3: tool_call without result', errors.invalidRequest],
  ['segmentation fault', errors.genericAgentFailure],
  ['', ''],
  [null, ''],
])('formatAgentError describes %o as "%s"', (raw, text) => {
  expect(formatAgentError(raw)).toBe(text)
})
