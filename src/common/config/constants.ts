import { CATS } from './bills'
import { businessHost } from './env'

/** The environment key of this build. */
export const ENV: string = import.meta.env.VITE_ENV || 'pro'

/** Attempts of the Bluetooth printer layer to connect again. */
export const ERROR_REPEAT_TIMES = 5

/** The maker that a new cloud printer is registered with. */
export const CLOUD_PRINTER_VENDOR: string = import.meta.env.VITE_CLOUD_PRINTER_VENDOR || ''

const MARKET_REVISIT = 231

/** Bill categories counted in the to-do figures. */
export const UNDO_BILLCATIDS: number[] = [
  CATS.SALE_ORDER.id,
  CATS.SALE.id,
  CATS.SALE_RETURN.id,
  CATS.PURCHASE.id,
  CATS.PURCHASE_RETURN.id,
  CATS.DISPATCH.id,
  CATS.INVENTORY.id,
  CATS.INVENTORY_PROFIT_LOSS.id,
  CATS.RECEIPT.id,
  CATS.ADVANCE_PAYMENT.id,
  CATS.FEE_EXPENSE.id,
  MARKET_REVISIT,
]

export const CONTACT_US: string = import.meta.env.VITE_CONTACT_PHONE || ''

export const ABOUT_US: string = import.meta.env.VITE_ABOUT_TEXT
  || 'Orbeda 是批发分销企业的移动工作台，<br>开单、配送、收款、库存与拜访，一部手机就能完成。'

export const BARCODE_VOICE_SRC = `${import.meta.env.VITE_MEDIA_HOST || businessHost(ENV)}/media/inventory.mp3`

/** Where the newest version of the app is announced; without it every version counts as current. */
export const UPGRADE_URL: string = import.meta.env.VITE_UPGRADE_URL || ''

/** Base address of the agreement pages. */
export const AGREEMENT_URL: string = import.meta.env.VITE_AGREEMENT_URL || ''

const FILE_SCHEME: string = import.meta.env.VITE_FILE_SCHEME || (ENV === 'dev' || businessHost(ENV).startsWith('http:') ? 'http' : 'https')

/** File records carry host and path without a scheme. */
export function fileUrl(address = ''): string {
  return address && !/^(?:\w+:\/\/|\/|data:|blob:)/.test(address) ? `${FILE_SCHEME}://${address}` : address
}
