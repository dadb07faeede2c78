import type { Phone } from './rig'
import { Buffer } from 'node:buffer'
import iconv from 'iconv-lite'
import { expect, test } from './rig'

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

test.use({ system: 'iOS' })

test('an iPhone prints a sale on the printer that it has found', async ({ phone }) => {
  await phone.logIn()
  const chunks = fakeBluetooth(phone)
  await phone.open('/pages/sale/list/list?dateRangeKind=90')
  await phone.tap(page => page.locator('.swipe-rows .card'))
  await phone.tap(page => page.getByRole('button', { name: '打印' }))
  await phone.tap('打印机')
  await phone.see(PRINTER.name)
  await expect(phone.page.locator('.pub-filter-item')).toHaveCount(1)
  await phone.tap(PRINTER.name)
  await phone.at('print/preview')
  await expect.poll(() => phone.windows.byId.get('custom-webview')?.getURL()).toContain('template/app-html')

  await phone.tapFoot('打印')
  await phone.see('打印完成')
  expect(iconv.decode(Buffer.concat(chunks), 'gb18030')).toContain('单据编号：')
  expect(phone.network.requests.filter(({ url }) => url.includes('print/times/add'))).toHaveLength(1)
  await phone.tap('退出打印')
  await phone.see('已选商品')
})
