import type { BillCat } from '@/common/config/bills'
import { endpoint, request } from '@/common/utils/request'

/** How a user prints one kind of bill. */
export interface PrintSetup {
  templateId: string
}

/** Resolves with nothing for a user who has chosen no template. */
export function getDefaultTemplate(billCatId: number) {
  return request<PrintSetup | null>({ url: 'sys/busi/print/user/setup/bybillcatid', data: { billCatId } })
}

export interface PrintedBill {
  billId: string
  billNo: string
  billCatId: number
  billCatName: string
}

/** Where the print server has a bill as a file. It wants the headers of every other request. */
export function printedFile(
  { billId, billNo, billCatId, billCatName }: PrintedBill,
  { baseUrl }: Pick<BillCat, 'baseUrl'>,
  { templateId }: PrintSetup,
  type: 'image' | 'excel',
): string {
  const requests = [{ type: 'request', url: `${baseUrl}/print/data`, data: { printTemplateId: templateId, ids: [billId] } }]
  const settings = {
    printMethod: 'plugin',
    printMethodName: '插件',
    localPrinterName: '',
    printCopies: 1,
    cloudPrinterId: 0,
    isPreview: true,
    templates: [],
    templateId,
  }
  const query = Object.entries({
    billCatId,
    billCatName,
    billNo,
    isAttachment: type === 'image' ? 1 : 0,
    requests: JSON.stringify(requests),
    settings: JSON.stringify(settings),
  })
  return `${endpoint('printUrl')}template/${type}?${query.map(([name, value]) => `${name}=${encodeURIComponent(value)}`).join('&')}`
}
