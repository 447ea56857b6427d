import { expect, test, vi } from 'vitest'
import { create } from 'zustand'
import { ApiError } from '@/foundation/connection/api-error'
import { runDataHook } from '@/foundation/testing/run-data-hook'
import { useForm } from './use-form'
import { useLatestBase } from './use-latest-base'

test('after a refusal for an old revision the next try goes out over what somebody else stored', async () => {
  const opened = { revision: 1, name: 'Cup', price: 5 }
  const useShown = create(() => opened)
  const valuesOf = ({ name, price }: typeof opened) => ({ name, price })
  const hook = runDataHook(() => {
    const form = useForm(undefined, valuesOf(opened))
    return { form, ...useLatestBase(form, { opened, latest: useShown(), valuesOf }) }
  }, {})
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  hook.now.form.set('name', 'Mug')

  // What others do while one types isn't taken over unseen.
  useShown.setState({ revision: 2, name: 'Cup', price: 6 })
  await vi.waitFor(() => expect(hook.now.form.values).toEqual({ name: 'Mug', price: 5 }))
  expect(hook.now.base.revision).toBe(1)

  await expect(hook.now.watch(Promise.reject(new ApiError('INVALID_REQUEST', 'Too long')))).rejects.toThrow()
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(hook.now.base.revision).toBe(1)

  await expect(hook.now.watch(Promise.reject(new ApiError('ALREADY_EXISTS', 'Changed')))).rejects.toThrow()
  await vi.waitFor(() => expect(hook.now.base.revision).toBe(2))
  expect(hook.now.form.values).toEqual({ name: 'Mug', price: 6 })
})
