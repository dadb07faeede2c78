import type { PrintedBill } from '@/api/print'
import type { BillCat } from '@/common/config/bills'
import type { FetchedFile, Outcome } from '@/platform/share'
import { onBeforeUnmount } from 'vue'
import { getDefaultTemplate, printedFile } from '@/api/print'
import { getUserInfo } from '@/common/utils/auth'
import { hideLoading, loading } from '@/common/utils/index'
import { showModal } from '@/common/utils/plugin'
import { endpoint, getHttpHeaders } from '@/common/utils/request'
import { toast } from '@/common/utils/toast'
import { dropsDownloads, shareable } from '@/platform/browser'
import { savedText, savePicture } from '@/platform/picture'
import { fetchFile, shareFile, shareLink, sharePicture } from '@/platform/share'

export interface SharedBill extends PrintedBill {
  customerName?: string
}

const FILES = {
  image: { extension: 'png', refusal: '图片下载失败' },
  excel: { extension: 'xlsx', refusal: 'Excel下载失败' },
}

/** Only a copy needs a message: the user sees for himself when something is shared. */
function said(outcome: Outcome, copied: string): string {
  return outcome === 'copied' ? copied : ''
}

/** Hands a bill on: as a link, as a picture or as a table. A page that has been left does nothing more. */
export function useShare(cat: BillCat) {
  let isFetching = false
  let isLeft = false
  onBeforeUnmount(() => isLeft = true)

  function say(title: string) {
    if (title && !isLeft)
      toast(title)
  }

  /** Shows the text that `work` resolves with, or `refusal` if it fails. */
  async function attempt(work: () => Promise<string>, refusal: string) {
    say(await work().catch((failure) => {
      console.warn('share', failure)
      return refusal
    }))
  }

  /** Does the work under the loading mask. Without `refusal`, it shows no failure: the request layer has done so. */
  async function masked<T>(work: () => Promise<T>, refusal = ''): Promise<T | undefined> {
    let answer: T | undefined
    let title = ''
    loading()
    try {
      answer = await work()
    }
    catch (failure) {
      console.warn('share', failure)
      title = refusal
    }
    // Before the toast, since this would close the toast too.
    hideLoading()
    say(title)
    return answer
  }

  /** The bill as the user prints it; nothing after a failure, of which the user has been told. */
  async function fetchPrinted(bill: SharedBill, type: keyof typeof FILES): Promise<FetchedFile | undefined> {
    const setup = await masked(async () => ({ template: await getDefaultTemplate(bill.billCatId) }))
    if (!setup || isLeft)
      return
    const { template } = setup
    if (!template?.templateId) {
      showModal({ title: '提示', content: '请先设置打印模板', showCancel: false })
      return
    }
    const { extension, refusal } = FILES[type]
    const name = `${bill.billCatName} ${bill.billNo}.${extension}`
    return masked(() => fetchFile(printedFile(bill, cat, template, type), name, getHttpHeaders()), refusal)
  }

  /** Passes the file on without the mask: if the user stays in the other app, no answer comes, and the mask would never go away. */
  async function passOn(bill: SharedBill, type: keyof typeof FILES, pass: (file: FetchedFile) => Promise<string>, refusal: string) {
    if (isFetching)
      return
    isFetching = true
    const file = await fetchPrinted(bill, type)
    isFetching = false
    if (file && !isLeft)
      await attempt(() => pass(file), refusal)
  }

  function link({ billId, billNo, billCatId, billCatName, customerName = '' }: SharedBill) {
    const { tenantId = '', tenant = [], user } = getUserInfo() ?? {}
    const company = tenant.find(own => String(own.tenantId) === String(tenantId))?.companyName ?? ''
    const site = shareable(endpoint('h5Url'))
    const card = {
      url: `${site}share/view?tenantId=${tenantId}&userId=${user?.userId}&billId=${billId}&billCat=${billCatId}`,
      title: `${billCatName} ${billNo}`,
      text: `客户:${customerName}\r\n公司:${company}`,
      picture: `${site}imgs/share_logo.png`,
    }
    return attempt(async () => said(await shareLink(card), '链接已复制'), '分享失败')
  }

  return {
    link,
    image: (bill: SharedBill) =>
      passOn(bill, 'image', async file => said(await sharePicture(file), savedText('浏览器不能分享，图片已下载')), '分享失败'),
    excel: (bill: SharedBill) =>
      passOn(bill, 'excel', async file => said(await shareFile(file), dropsDownloads() ? '微信不能下载表格，请用手机浏览器打开' : '浏览器不能分享，表格已下载'), '分享失败'),
    async saveImage(bill: SharedBill) {
      await passOn(bill, 'image', async ({ path, name }) => {
        await savePicture(path, name)
        return savedText('图片保存成功')
      }, '图片保存失败')
    },
  }
}
