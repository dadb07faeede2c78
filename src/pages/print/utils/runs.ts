import type { PrinterRoad } from './bluetooth/road'
import type { ReadyJob } from './job'
import type { FileRecord } from '@/common/types'
import type { ApiResponse } from '@/common/utils/request'
import type { Device } from '@/platform/bluetooth'
import type { FetchedFile } from '@/platform/share'
import { addPrintTimes, getCpcl, getEscPos, getTemplateById, saveCloudRecord } from '@/api/print'
import { getTenantId } from '@/common/utils/auth'
import { readJson } from '@/common/utils/json'
import { ab2hex, downloadFile, getHtmlFileUrl, upload } from '@/common/utils/printUtils'
import { quietly } from '@/common/utils/request'
import { inTurn } from './bluetooth/inTurn'
import { failingWith, logFailure, PRINT_FAILED, PrintFailure, refusalOf } from './failure'
import { cloudPageOf, commonRequest, recordedBills } from './job'

// A run fails with a `PrintFailure`, or with a failure that the request layer has shown already.

const OPENING_BRACE = 0x7B
const UPLOAD_FAILED = '上传失败'

/** A phone's script engine may have no `TextDecoder`. */
function utf8Text(bytes: ArrayBuffer): string | undefined {
  try {
    return decodeURIComponent(ab2hex(bytes).replace(/../g, '%$&'))
  }
  catch {
    return undefined
  }
}

async function fetchBytes(job: ReadyJob): Promise<ArrayBuffer> {
  const bytes = await (job.mode === 'common' ? getCpcl(commonRequest(job)) : getEscPos(job))
  if (!bytes?.byteLength)
    throw new PrintFailure(PRINT_FAILED)
  // The server has sent a message as JSON: print data never begins with a brace.
  if (new Uint8Array(bytes)[0] === OPENING_BRACE)
    throw new PrintFailure(readJson<ApiResponse>(utf8Text(bytes))?.message || PRINT_FAILED)
  return bytes
}

async function sendReceipt(job: ReadyJob, printer: Device, road: PrinterRoad): Promise<void> {
  const disconnect = () => road.disconnectBluetooth(printer.deviceId).catch(logFailure)

  await failingWith(PRINT_FAILED, road.checkBluetooth())
  await failingWith(PRINT_FAILED, road.connectBluetooth(printer))
  const bytes = await fetchBytes(job).catch(async (failure) => {
    await disconnect()
    throw failure
  })
  await failingWith(PRINT_FAILED, road.sendData(printer.deviceId, bytes))
  if (job.mode !== 'common')
    quietly(() => addPrintTimes(job.printTimesUrl, job.bills.map(bill => ({ ...bill, printTimes: job.printCopies })))).catch(logFailure)
  await disconnect()
}

/** Succeeds once the printer has all the bytes, even if counting the copies or closing the connection then fails. */
export const printOnBluetooth = (job: ReadyJob, printer: Device, road: PrinterRoad) => inTurn(() => sendReceipt(job, printer, road))

function fetchPage(job: ReadyJob): Promise<FetchedFile> {
  const { path, query } = cloudPageOf(job)
  return downloadFile(path, query).catch((failure) => {
    throw new PrintFailure(refusalOf(failure) || PRINT_FAILED)
  })
}

async function fetchPaper(templateId: string): Promise<{ width?: number, height?: number }> {
  const template = await getTemplateById(templateId)
  const paper = readJson<{ page?: { width?: number, height?: number } }>(template?.config?.jsonConfig)?.page
  if (!paper)
    throw new PrintFailure('获取模板数据异常')
  return paper
}

async function store(file: FetchedFile): Promise<string> {
  const formData = { matCode: '9001', isPicture: '0', objectDataId: getTenantId() ?? '' }
  const reply = await failingWith(UPLOAD_FAILED, upload({ url: 'sys/file/info/oss/upload', file, formData }))
  const answer = readJson<ApiResponse<FileRecord | null>>(reply)
  if (!answer?.success || !answer.result?.id)
    throw new PrintFailure(UPLOAD_FAILED)
  return getHtmlFileUrl(answer.result.id)
}

/**
 * Resolves with the server's message about the new task, or with an empty text. If the answer is lost, the app doesn't
 * look for the task: the history can't tell two tasks of the same bill apart, and a sheet too many does no harm.
 */
export async function printInCloud(job: ReadyJob, printerId: string): Promise<string> {
  const page = await fetchPage(job)
  const paper = await fetchPaper(job.templateId)
  const { success, message, result } = await saveCloudRecord({
    printFileUrl: await store(page),
    paperWidth: paper.width,
    paperHeight: paper.height,
    printerId,
    billCatId: job.billCatId,
    billDetails: recordedBills(job),
    printTimes: job.printCopies,
  })
  if (!success)
    throw new PrintFailure(message)
  return result ?? ''
}
