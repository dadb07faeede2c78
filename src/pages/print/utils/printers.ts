import type { MethodId } from './job'
import type { AnsweringPage } from '@/composables/useHandOver'
import { storage } from '@/common/utils/storage'

export interface Printer {
  id: string
  name: string
}

/** What a choice page tells the preview. A Bluetooth printer without id and name clears the choice. */
export interface PrinterChoice {
  type: MethodId
  data: Printer
}

/** Where the printer for that method is chosen. */
export function printerPage(method: MethodId): AnsweringPage<void, PrinterChoice> {
  return { page: `/pages/print/selectPrinter/${method}`, event: 'selectPrinter', isLive: true }
}

/** The Bluetooth printer belongs to the phone, whoever is logged in; the cloud printer belongs to the user. */
const KEPT = {
  bluetooth: { key: 'printPreviewSelectBtPrinter', isScoped: false },
  cloud: { key: 'printPreviewSelectCloudPrinter', isScoped: true },
}

export function storedPrinter(method: MethodId): Printer {
  const { key, isScoped } = KEPT[method]
  const stored = storage.get<Printer>(key, false, isScoped)
  return { id: stored?.id ?? '', name: stored?.name ?? '' }
}

export function storePrinter({ type, data }: PrinterChoice): void {
  const { key, isScoped } = KEPT[type === 'bluetooth' ? type : 'cloud']
  // Only id and name are stored: the record of a cloud printer also has its check code, which is a secret.
  storage.set(key, { id: data.id, name: data.name }, 0, isScoped)
}
