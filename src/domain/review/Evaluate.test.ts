/*
 * Mounts the review form on a mocked API and taps its buttons by their names. One sending fails
 * and the next succeeds, so the test sees both when the event fires and that a further tap sends
 * nothing.
 */
import { createApp, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { pinia } from '@/store'
import Evaluate from './Evaluate.vue'

/**
 * Vitest moves `vi.mock` above the imports, so its factory can use this mock only because it is
 * hoisted too.
 */
const createOrderCommentApi = vi.hoisted(() => vi.fn())
vi.mock('@/api/lzApi', () => ({ createOrderCommentApi, getOrderCommentCountApi: async () => ({ data: { count: 3 } }) }))

test('a member can send a review of a store only once, with labels that fit the stars', async () => {
  const host = document.body.appendChild(document.createElement('div'))
  const onSubmitComment = vi.fn()
  createApp(Evaluate, { visible: true, storeId: 7, onSubmitComment }).use(pinia).mount(host)
  await nextTick()

  const tap = async (name: string) => {
    const buttons = [...host.querySelectorAll('button')]
    const button = buttons.find(each => (each.getAttribute('aria-label') ?? each.textContent?.trim()) === name)!
    await vi.waitFor(() => expect(button.disabled).toBe(false))
    button.click()
    await vi.waitFor(() => expect(host.querySelector('[aria-busy="true"]')).toBeNull())
  }
  // This label belongs to the rating before the tap on two stars. It must be missing from
  // `labelJson` below.
  await tap('质量好')
  await tap('2星')
  expect(host.textContent).toContain('不满意，比较差')
  expect(host.textContent).not.toContain('快速流畅')
  await tap('价格高')
  await tap('质量差')

  createOrderCommentApi.mockRejectedValueOnce({ msg: '系统繁忙' }).mockResolvedValue({ msg: '评价成功' })
  await tap('提交评价')
  expect(onSubmitComment).not.toHaveBeenCalled()
  await tap('提交评价')
  expect(createOrderCommentApi).toHaveBeenLastCalledWith({
    orderno: '',
    storeId: 7,
    number: 2,
    pictureUrl: '',
    content: '',
    isAnonymous: true,
    labelJson: ['价格高', '质量差'],
  })
  await tap('提交评价')
  // The failed and the successful sending make two calls; the third tap adds none.
  expect(createOrderCommentApi).toHaveBeenCalledTimes(2)
  expect(onSubmitComment).toHaveBeenCalledOnce()
})
