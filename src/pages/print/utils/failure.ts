import type { ApiResponse } from '@/common/utils/request'
import { escapeHtml } from '@/common/utils/html'
import { readJson } from '@/common/utils/json'
import { showModal } from '@/common/utils/plugin'
import { RefusedFile } from '@/platform/share'

export const PRINT_FAILED = '打印失败'

/** A failure whose message is meant for the user. */
export class PrintFailure extends Error {}

/** The message with which the print server has refused a page; nothing for any other failure. */
export function refusalOf(failure: unknown): string | undefined {
  return failure instanceof RefusedFile ? readJson<ApiResponse>(failure.answer)?.message : undefined
}

/** What the user is told of whatever went wrong. */
export function messageOf(failure: unknown): string {
  return (failure instanceof PrintFailure && failure.message) || PRINT_FAILED
}

/** Waits for a step. If it fails without a message for the user, it gets this one. */
export async function failingWith<T>(message: string, step: Promise<T>): Promise<T> {
  try {
    return await step
  }
  catch (reason) {
    if (reason instanceof PrintFailure)
      throw reason
    console.warn(message, reason)
    throw new PrintFailure(message)
  }
}

/** For a step that nobody waits for. */
export function logFailure(failure: unknown): void {
  console.warn('print', failure)
}

export function tellFailure(failure: unknown): void {
  logFailure(failure)
  showModal({ content: escapeHtml(messageOf(failure)), showCancel: false, confirmText: '知道了' })
}
