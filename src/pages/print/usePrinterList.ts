import type { CloudPrinter } from '@/api/print'
import { getPrinters } from '@/api/print'
import { useListPage } from '@/composables/useListPage'

/** Tells the lists that a printer was added, changed or unbound. */
export const PRINTERS_CHANGED = 'cloudPrintersChanged'

/** The tenant's cloud printers, the disabled ones too. */
export function usePrinterList() {
  return useListPage<CloudPrinter, { keywords: string }>({
    filter: () => ({ keywords: '' }),
    load: (data, page) => getPrinters({ data, page }),
    size: 30,
    refreshEvents: [PRINTERS_CHANGED],
  })
}
