/*
 * Runs `multifileUpload` against queued answers of a mocked upload and checks what its two
 * callbacks receive.
 */
import { expect, test, vi } from 'vitest'
import { uploadMallFile } from '@/api/mallClient'
import { multifileUpload } from './multifileUpload'

vi.mock('@/api/mallClient')

const good = { state: 200, data: { url: 'a.png' } }

// A refusal and a lost answer both count as failures: in the second row, 3 files less 1 arrived
// gives 2.
test.each([
  ['all arrive', [good, good], 2, { status: 200, msg: 'no errors' }],
  ['one is refused, and one gets lost', [{ state: 255 }, good, undefined], 1, { status: 500, msg: '2个文件上传失败' }],
  ['none arrives', [undefined], 0, { status: 500, msg: '1个文件上传失败' }],
])('a member learns how many photos failed to upload: %s', async (_, answers, arrived, outcome) => {
  for (const answer of answers) {
    if (answer) vi.mocked(uploadMallFile).mockResolvedValueOnce(answer)
    else vi.mocked(uploadMallFile).mockRejectedValueOnce({ errMsg: 'request:fail' })
  }
  const [success, fail] = [vi.fn(), vi.fn()]
  await multifileUpload({ fileArray: answers.map(() => new Blob()), params: { url: 'upload' }, success, fail })
  // `success` isn't called when nothing has arrived, whereas `fail` gets exactly one call in each
  // row.
  expect(success.mock.calls).toEqual(arrived ? [[Array(arrived).fill(good)]] : [])
  expect(fail.mock.calls).toEqual([[outcome]])
})
