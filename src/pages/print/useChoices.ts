import type { MethodId } from './utils/job'
import type { Printer, PrinterChoice } from './utils/printers'
import type { PrintJob, PrintTemplate } from '@/api/print'
import { reactive } from 'vue'
import { getTemplatesByBillCatId } from '@/api/print'
import { storage } from '@/common/utils/storage'
import { toast } from '@/common/utils/toast'
import { useHandOver } from '@/composables/useHandOver'
import { useLatest } from '@/composables/useLatest'
import { printerPage, storedPrinter, storePrinter } from './utils/printers'

interface Method {
  id: MethodId
  name: string
}

interface Choices {
  method?: Method
  printer: Printer
  temp?: PrintTemplate
}

const METHOD_KEY = 'printPreviewSelectMethod'
const APP_TYPES = { bluetooth: 30, cloud: 10 }

function methodsOf({ blue, cloud }: PrintJob): Method[] {
  const methods: Method[] = [{ id: 'bluetooth', name: '蓝牙打印' }, { id: 'cloud', name: '云打印' }]
  return methods.filter(({ id }) => (id === 'bluetooth' ? blue : cloud) !== false)
}

/** Asks in the system's own sheet: on a phone the preview is a view above the page, and would cover a popup of the app. */
function pick<Option extends { name: string }>(title: string, options: Option[], take: (option: Option) => void): void {
  uni.showActionSheet({ title, itemList: options.map(({ name }) => name), success: ({ tapIndex }) => take(options[tapIndex]), fail() {} })
}

/** Method, printer and template of a job. Each begins as the user has left it the last time. */
export function useChoices(job: PrintJob) {
  const methods = methodsOf(job)
  const templateKey = `printPreviewSelectTempCache_${job.billCatId}`
  const storedTemplates = () => storage.get<Partial<Record<MethodId, PrintTemplate>>>(templateKey) ?? {}
  const latest = useLatest()

  const chosen = reactive<Choices>({
    method: methods.find(({ id }) => id === storage.get<Method>(METHOD_KEY)?.id) ?? methods[0],
    printer: { id: '', name: '' },
  })
  let templates: PrintTemplate[] = []

  const methodId = () => chosen.method?.id ?? 'cloud'

  function setPrinter(): Promise<boolean> {
    const method = methodId()
    chosen.printer = storedPrinter(method)
    return latest.ask(() => getTemplatesByBillCatId(job.billCatId), (all) => {
      templates = all?.filter(({ appType }) => Number(appType) === APP_TYPES[method]) ?? []
      chosen.temp = templates.find(({ id }) => id === storedTemplates()[method]?.id) ?? templates[0]
    })
  }

  function chooseMethod() {
    pick('选择打印方式', methods, (method) => {
      if (method.id === chosen.method?.id)
        return
      Object.assign(chosen, { method, temp: undefined })
      templates = []
      storage.set(METHOD_KEY, method)
      setPrinter()
    })
  }

  async function chooseTemplate() {
    // "暂无模板" is said only after an answer. Without one, the templates are asked for again.
    const areKnown = templates.length || !(latest.failed.value || latest.loading.value) || await setPrinter()
    if (!areKnown)
      return
    if (!templates.length)
      return toast('暂无模板')
    pick('选择打印模板', templates, (template) => {
      chosen.temp = template
      storage.set(templateKey, { ...storedTemplates(), [methodId()]: template })
    })
  }

  function takePrinter(choice: PrinterChoice) {
    storePrinter(choice)
    setPrinter()
  }

  const toPrinters = {
    bluetooth: useHandOver(printerPage('bluetooth'), takePrinter),
    cloud: useHandOver(printerPage('cloud'), takePrinter),
  }
  setPrinter()

  return {
    chosen,
    areTemplatesDue: latest.loading,
    chooseMethod,
    choosePrinter: () => toPrinters[methodId()](),
    chooseTemplate,
  }
}
