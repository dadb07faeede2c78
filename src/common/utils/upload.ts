import type { FileRecord } from '../types'
import type { ApiResponse } from './request'
import { hideLoading, loading } from './index'
import { endpoint, getHttpHeaders } from './request'
import { toast } from './toast'

interface UploadOptions {
  /** Path below the base address, without a leading "/". */
  url: string
  /** Local paths of the pictures, in the order to send. */
  filePaths: string[]
  /** The form field that carries the file. */
  name?: string
  /** The other form fields, sent with every file. */
  formData?: Record<string, unknown>
  /** Milliseconds for each file. */
  timeout?: number
  /** Gets what the server has stored, also when it refused a later file. */
  success?: (files: FileRecord[]) => void
}

/** The stored file, or nothing when the server refused it or answered something else. */
function storedFile(body: string): FileRecord | undefined {
  try {
    const answer: ApiResponse<FileRecord> | null = JSON.parse(body)
    return answer?.success ? answer.result : undefined
  }
  catch {
    return undefined
  }
}

/** Sends pictures one after another. A failure is told by a toast and ends the upload. */
export async function upload(options: UploadOptions): Promise<void> {
  const { url, filePaths, name = 'file', formData = {}, timeout = 30000, success } = options
  const address = endpoint('baseUrl') + url
  const files: FileRecord[] = []

  function end(failure?: string) {
    // In this order: the mask would take the toast away with it.
    hideLoading()
    if (failure)
      toast(failure)
  }

  loading('上传中')
  for (const [index, filePath] of filePaths.entries()) {
    const refusal = `第${index + 1}图片上传失败`
    const header = getHttpHeaders()
    const answer = await uni.uploadFile({ url: address, filePath, name, formData, timeout, header }).catch(() => undefined)
    if (!answer)
      return end(refusal)
    if (answer.statusCode !== 200)
      return end('上传失败')

    const file = storedFile(answer.data)
    if (!file) {
      end(refusal)
      return success?.(files)
    }
    files.push(file)
  }
  end()
  success?.(files)
}
