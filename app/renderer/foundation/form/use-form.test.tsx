import { QueryClient, QueryObserver, useQuery } from '@tanstack/react-query'
import { beforeEach, expect, test, vi } from 'vitest'
import { z } from 'zod'
import { LostResponseError } from '@/foundation/connection/api-error'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import { useForm } from './use-form'

beforeEach(() => useAuthStore.setState({ connected: true }))

const schema = z
  .object({ voice: z.string().min(1), speed: z.number(), most: z.number() })
  .refine(({ speed, most }) => speed <= most, { path: ['speed'], message: 'Too fast' })

/** A form for a record on a fake server. The tests change the record like another user. */
function editRecord() {
  const server = {
    record: { voice: 'An', speed: 1, most: 3 },
    isReadable: true,
    keepsRecord: false,
    reading: Promise.resolve(),
  }
  type Stored = typeof server.record
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  async function load() {
    await server.reading
    if (server.isReadable) return server.record
    throw new Error('busy')
  }
  const responses: ((failure?: Error) => void)[] = []
  async function send(merge: (stored: Stored) => Stored) {
    const next = merge(server.record)
    if (!server.keepsRecord) server.record = next
    await new Promise<void>((resolve, reject) => responses.push((failure) => (failure ? reject(failure) : resolve())))
  }
  const hook = renderDataHook(
    () => {
      const { data = server.record } = useQuery({ queryKey: ['speech'], queryFn: load })
      const change = useAppMutation({ mutationFn: send, invalidates: [['speech']], errorToast: false })
      const form = useForm(schema, data)
      return {
        ...form,
        store: () => form.saveInPlace((_, merge) => change.mutateAsync(merge)),
        error: form.getError('speed'),
      }
    },
    {},
    cache,
  )
  const respond = async (failure?: Error) => {
    await vi.waitFor(() => expect(responses).toHaveLength(1))
    responses.pop()?.(failure)
  }
  const shows = (values: Partial<Stored>, rest = {}) =>
    vi.waitFor(() => expect(hook.now).toMatchObject({ values, isSaving: false, ...rest }))
  const loaded = vi.waitFor(() => expect(cache.getQueryData(['speech'])).toEqual(server.record))
  const isRead = () => cache.invalidateQueries()
  return { server, cache, hook, respond, shows, loaded, isRead }
}

test('keeps showing the saved values while refetches fail', async () => {
  const { server, hook, respond, shows, loaded, isRead } = editRecord()
  await loaded
  server.isReadable = false
  hook.now.setValue('voice', 'Binh')
  void hook.now.store()
  await respond()
  await shows({ voice: 'Binh' }, { isDirty: false })
  hook.now.setValue('speed', 2)
  void hook.now.store()
  await respond()
  await shows({ voice: 'Binh', speed: 2 }, { isDirty: false })
  expect(server.record).toMatchObject({ voice: 'Binh', speed: 2 })

  // Changes by others are shown again, even if they restore the previous value.
  server.record = { voice: 'An', speed: 1, most: 3 }
  server.isReadable = true
  await isRead()
  await shows(server.record)
})

test('failed queries neither block a save nor hide what the server has stored', async () => {
  const { server, cache, hook, respond, shows, loaded } = editRecord()
  await loaded
  const fail = () => Promise.reject(new Error('busy'))
  cache.setQueryData(['balance'], 5)
  for (const name of ['badge', 'balance'])
    new QueryObserver(cache, { queryKey: [name], queryFn: fail, retry: false }).subscribe(() => {})
  const statusOf = (name: string) => cache.getQueryState([name])?.status
  await vi.waitFor(() => expect(['badge', 'balance'].map(statusOf)).toEqual(['error', 'error']))

  server.keepsRecord = true
  let release = () => {}
  server.reading = new Promise((resolve) => {
    release = resolve
  })
  hook.now.setValue('voice', 'Binh')
  const isOver = vi.fn()
  let saved = hook.now.store().then(isOver)
  await respond()
  await new Promise((resolve) => setTimeout(resolve, 50))
  // The form's own record is still being refetched.
  expect(isOver).not.toHaveBeenCalled()
  release()
  await saved
  await shows({ voice: 'An' }, { isDirty: false })

  // A failed refetch of the form's own record doesn't block the save either.
  server.keepsRecord = false
  server.isReadable = false
  hook.now.setValue('voice', 'Binh')
  saved = hook.now.store()
  await respond()
  await saved
  await shows({ voice: 'Binh' }, { isDirty: false })
})

test('edits made during a save are saved by the next one', async () => {
  const { server, hook, respond, shows, loaded } = editRecord()
  await loaded
  hook.now.setValue('voice', 'B')
  void hook.now.store()
  await vi.waitFor(() => expect(hook.now.isSaving).toBe(true))
  hook.now.setValue('voice', 'Binh')
  await respond()
  await shows({ voice: 'Binh' }, { isDirty: true, editedWhileSaving: true, dirtyFields: ['voice'] })
  expect(server.record.voice).toBe('B')
  void hook.now.store()
  await respond()
  await shows({ voice: 'Binh' }, { isDirty: false, editedWhileSaving: false })
  expect(server.record.voice).toBe('Binh')
})

test('restoring the previous value after a lost response is a new edit', async () => {
  const { server, hook, respond, shows, loaded } = editRecord()
  await loaded
  hook.now.setValue('voice', 'Binh')
  void hook.now.store()
  await respond(new LostResponseError('UNAVAILABLE', 'Gone'))
  await shows({ voice: 'Binh' }, { isDirty: false })
  hook.now.setValue('voice', 'An')
  await shows({ voice: 'An' }, { isDirty: true })
  void hook.now.store()
  await respond()
  await shows({ voice: 'An' }, { isDirty: false })
  expect(server.record.voice).toBe('An')
})

test('shows the changes of another user if the edits are invalid only together with them', async () => {
  const { server, hook, shows, loaded } = editRecord()
  await loaded
  hook.now.setValue('speed', 3)
  await shows({ speed: 3 })
  server.record = { ...server.record, most: 2 }
  void hook.now.store()
  await shows({ speed: 3, most: 2 }, { isDirty: true, error: 'Too fast' })
  expect(server.record.speed).toBe(1)
})

test('required numbers and choices may be empty at first', async () => {
  const rules = z.object({ name: z.string(), most: z.number(), pays: z.enum(['now', 'later']) })
  const hook = renderDataHook(() => useForm(rules, { name: 'Lotus', most: undefined, pays: undefined }), {})
  const sent: unknown[] = []
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  const save = () => hook.now.save(async (checked) => sent.push(checked))
  await save()
  await vi.waitFor(() => expect(hook.now.getError('most')).toBe(translator.t('common:invalid.required')))
  expect(hook.now.getError('pays')).toBe(hook.now.getError('most'))
  hook.now.setValues({ most: 5, pays: 'later' })
  await save()
  expect(sent).toEqual([{ name: 'Lotus', most: 5, pays: 'later' }])
})
