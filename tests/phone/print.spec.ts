import type { Page } from '@playwright/test'
import type { Phone } from '../support/phone/phone'
import { Buffer } from 'node:buffer'
import iconv from 'iconv-lite'
import { expect, logIn, pressBack, test, text, top } from '../support/app'
import { phoneOf } from '../support/phone/phone'
import { openSale, tapFoot } from '../support/sale'

const PRINTER = { deviceId: 'printer-1', name: '便携打印机' }

/** The system's Bluetooth with one printer in reach. Tells what that has been sent. */
function fakeBluetooth(phone: Phone): Buffer[] {
  const chunks: Buffer[] = []
  const answering = (answer: object = {}) => async () => answer
  let found: (report: object) => void
  Object.assign(phone.uni, {
    openBluetoothAdapter: answering(),
    closeBluetoothAdapter: answering(),
    getBluetoothAdapterState: answering({ available: true }),
    onBluetoothDeviceFound: (receiver: typeof found) => found = receiver,
    startBluetoothDevicesDiscovery: async () => void setTimeout(() => found({ devices: [PRINTER, { deviceId: 'nameless' }, PRINTER] }), 50),
    stopBluetoothDevicesDiscovery: answering(),
    onBLEConnectionStateChange() {},
    onBLECharacteristicValueChange() {},
    createBLEConnection: answering(),
    closeBLEConnection: answering(),
    getBLEDeviceServices: answering({ services: [{ uuid: 'FF00' }] }),
    getBLEDeviceCharacteristics: answering({ characteristics: [{ uuid: 'FF02', properties: { write: true } }] }),
    writeBLECharacteristicValue: async ({ value }: { value: ArrayBuffer }) => chunks.push(Buffer.from(value)),
  })
  return chunks
}

/** Android's plug-in, with a printer that takes the connection and then falls silent. */
function fakeSerialPort(phone: Phone) {
  const answering = (data?: unknown) => (...args: unknown[]) => phone.engine.answer(args.at(-1) as () => void, { success: true, msg: '成功配对', data })
  const plugin = {
    hasPermission: answering(),
    isOpen: answering(),
    searchBT: answering({ address: PRINTER.deviceId, name: PRINTER.name }),
    stopSearch() {},
    listBondedBT: answering([]),
    pairBT: answering(),
    disconnectAll: answering(),
    connect: answering(),
    sendBytes() {},
  }
  const modules = phone.native.weex as { requireModule: (name: string) => object }
  const { requireModule } = modules
  modules.requireModule = name => name === 'XM-Bluetooth2Module' ? plugin : requireModule(name)
}

/** With the printer chosen. */
async function openPreview(page: Page) {
  await openSale(page, '老客户补货')
  await top(page).getByRole('button', { name: '打印' }).tap()
  await text(page, '打印机').tap()
  await expect(text(page, PRINTER.name)).toBeVisible()
  await expect(top(page).locator('.pub-filter-item')).toHaveCount(1)
  await text(page, PRINTER.name).tap()
  await expect(page).toHaveURL(/print\/preview/)
  await expect.poll(() => phoneOf(page).windows.byId.get('custom-webview')?.getURL()).toContain('template/app-html')
}

test('a printer that falls silent holds nobody up on Android', async ({ page }) => {
  await logIn(page)
  fakeSerialPort(phoneOf(page))
  await openPreview(page)
  await tapFoot(page, '打印')
  await expect(page.getByText('打印中...')).toBeVisible()
  await pressBack(page)
  await expect(page.getByText('打印中...')).toBeHidden()
  await expect(page).toHaveURL(/print\/preview/)
  await expect(text(page, '打印机没有响应，请检查后重试')).toBeVisible()
  await text(page, '知道了').tap()
  await pressBack(page)
  await expect(page).toHaveURL(/pages\/sale\/edit/)
})

test.describe('on an iPhone', () => {
  test.use({ system: 'iOS' })

  test('an iPhone prints a sale on the printer that it has found', async ({ page }) => {
    await logIn(page)
    const phone = phoneOf(page)
    const chunks = fakeBluetooth(phone)
    const counted: string[] = []
    page.on('request', request => request.url().includes('print/times/add') && counted.push(request.url()))
    await openPreview(page)

    await tapFoot(page, '打印')
    await expect(text(page, '打印完成')).toBeVisible()
    expect(iconv.decode(Buffer.concat(chunks), 'gb18030')).toContain('单据编号：')
    expect(counted).toHaveLength(1)
    await text(page, '退出打印').tap()
    await expect(text(page, '已选商品')).toBeVisible()
  })
})
