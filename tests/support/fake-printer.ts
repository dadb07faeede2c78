import type { Browser, Page } from '@playwright/test'
import { Buffer } from 'node:buffer'

const address = '09:09:09:09:09:09'
const SERVICE = '000018f0-0000-1000-8000-00805f9b34fb'
const CHARACTERISTIC = '00002af1-0000-1000-8000-00805f9b34fb'
const ACCEPTED = 0
const REFUSED = 0x0E

export const PRINTER_NAME = 'BT-80 便携打印机'

/** A printer in Chromium's own emulation of Bluetooth, which holds for the whole browser. The user picks it whenever he is asked. */
export async function fakePrinter(browser: Browser, page: Page) {
  const radio = await browser.newBrowserCDPSession()
  const printer = {
    /** What it has accepted. */
    chunks: [] as Buffer[],
    /** Whether the printer refuses a write. A test may replace it. */
    refuses: () => false as boolean,
    /** Breaks the connection. While a write waits for its answer, the emulation wouldn't survive that. */
    dropLine: () => radio.send('BluetoothEmulation.simulateGATTDisconnection', { address }),
    /** A test calls it again after a reload, which takes the emulation's adapter away. */
    async switchOn() {
      await printer.switchOff()
      await radio.send('BluetoothEmulation.enable', { state: 'powered-on', leSupported: true })
      await radio.send('BluetoothEmulation.simulatePreconnectedPeripheral', { address, name: PRINTER_NAME, manufacturerData: [], knownServiceUuids: [SERVICE] })
    },
    switchOff: () => radio.send('BluetoothEmulation.disable'),
  }

  await printer.switchOn()

  radio.on('BluetoothEmulation.gattOperationReceived', async ({ type }) => {
    // The emulation forgets the services when the line drops.
    if (type === 'discovery') {
      const { serviceId } = await radio.send('BluetoothEmulation.addService', { address, serviceUuid: SERVICE })
      await radio.send('BluetoothEmulation.addCharacteristic', { serviceId, characteristicUuid: CHARACTERISTIC, properties: { write: true } })
    }
    await radio.send('BluetoothEmulation.simulateGATTOperationResponse', { address, type, code: ACCEPTED })
  })
  radio.on('BluetoothEmulation.characteristicOperationReceived', async ({ characteristicId, type, data = '' }) => {
    const code = printer.refuses() ? REFUSED : ACCEPTED
    if (code === ACCEPTED)
      printer.chunks.push(Buffer.from(data, 'base64'))
    await radio.send('BluetoothEmulation.simulateCharacteristicOperationResponse', { characteristicId, type, code })
  })

  const window = await page.context().newCDPSession(page)
  const answered = new Set<string>()
  window.on('DeviceAccess.deviceRequestPrompted', async ({ id, devices: [device] }) => {
    if (!device || answered.has(id))
      return
    answered.add(id)
    await window.send('DeviceAccess.selectPrompt', { id, deviceId: device.id })
  })
  await window.send('DeviceAccess.enable')
  return printer
}
