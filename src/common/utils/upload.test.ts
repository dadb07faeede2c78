import { beforeEach, describe, expect, it, vi } from 'vitest'
import { accepted, device, refused } from '../../../tests/support/uni'
import { upload } from './upload'

/** The platform gives the answer to an upload as text, also if it is JSON. */
function asText({ statusCode, data }: { statusCode: number, data: unknown }) {
  return { statusCode, data: JSON.stringify(data) }
}

const files = ['one', 'two', 'three']

describe('upload', () => {
  const success = vi.fn()
  let second: () => { statusCode: number, data: unknown }

  beforeEach(() => {
    success.mockReset()
    device.onUpload = ({ filePath }) => filePath === 'two' ? second() : asText(accepted({ id: filePath }))
  })

  async function send() {
    await upload({ url: 'sys/file/info/oss/upload', filePaths: files, formData: { kind: 'licence' }, success })
    expect(device.loading).toBeUndefined()
    return device.uploads.map(({ filePath }) => filePath)
  }

  it('sends one file after another and hands over their records', async () => {
    second = () => {
      expect(device.loading).toBe('上传中')
      expect(device.uploads).toHaveLength(2)
      return asText(accepted({ id: 'two' }))
    }
    expect(await send()).toEqual(files)
    expect(success.mock.calls).toEqual([[[{ id: 'one' }, { id: 'two' }, { id: 'three' }]]])
    expect(device.uploads[0]).toMatchObject({
      url: expect.stringMatching(/\/api\/v1\/biz\/sys\/file\/info\/oss\/upload$/),
      name: 'file',
      timeout: 30000,
      formData: { kind: 'licence' },
      header: { 'X-Platform-Type': 'APP' },
    })
  })

  it.each([
    ['is refused', () => asText(refused('too large'))],
    ['is answered by something else than JSON', () => ({ statusCode: 200, data: '<html>' })],
    ['is answered by an empty record', () => ({ statusCode: 200, data: 'null' })],
  ])('keeps what is stored when a file %s', async (_, answer) => {
    second = answer
    expect(await send()).toEqual(['one', 'two'])
    expect(device.toasts).toEqual(['第2图片上传失败'])
    expect(success.mock.calls).toEqual([[[{ id: 'one' }]]])
  })

  it.each([
    ['the server fails', () => ({ statusCode: 500, data: '{"success":true}' }), '上传失败'],
    ['no answer comes', () => {
      throw new Error('timeout')
    }, '第2图片上传失败'],
  ])('stops without a result when %s', async (_, answer, toast) => {
    second = answer
    expect(await send()).toEqual(['one', 'two'])
    expect(device.toasts).toEqual([toast])
    expect(success).not.toHaveBeenCalled()
  })
})
