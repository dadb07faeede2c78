import type { ReadyJob } from './job'
import type { LowEnergy, OnAnswer, SerialPlugin } from '@/platform/bluetooth'
import { delay } from 'es-toolkit'
import { describe, expect, it, vi } from 'vitest'
import { accepted, device } from '../../../../tests/support/uni'
import { lowEnergyRoad } from './bluetooth/lowEnergy'
import { serialRoad } from './bluetooth/serial'
import { faultOf } from './job'
import { printInCloud, printOnBluetooth } from './runs'

const PRINTER = { deviceId: 'AA:BB' }
const bills: ReadyJob = {
  billCatId: 5,
  bills: [{ billId: '1', billNo: 'XS1' }],
  printUrl: '/bill/sale/print/data',
  printTimesUrl: '/bill/sale/print/times/add',
  printCopies: 2,
  templateId: '7',
}
const faceSheet: ReadyJob = { mode: 'common', billCatId: '118', printUrl: '/face', data: { ids: ['9'] }, printCopies: 3, templateId: '7' }

function serve(rendered: string) {
  device.onRequest = ({ url }) => url.includes('template/') ? { statusCode: 200, data: new TextEncoder().encode(rendered).buffer } : accepted()
}

const counts = () => device.requests.filter(({ url }) => url.includes('times/add')).map(({ data }) => data)

const answering = (success: boolean, msg = '') => vi.fn((...args: unknown[]) => (args.at(-1) as OnAnswer)({ success, msg }))

function plugin(script: Partial<SerialPlugin> = {}) {
  const calls = ['hasPermission', 'isOpen', 'listBondedBT', 'connect', 'disconnectAll', 'sendBytes']
  return { ...Object.fromEntries(calls.map(call => [call, answering(true)])), ...script } as SerialPlugin
}

it.each([
  [undefined, '未获取到待打印数据'],
  [{ ...faceSheet, printUrl: '' }, '待打印数据不完整'],
  [{ ...bills, bills: [{ billId: '1', billNo: 'XS1' }, { billId: '2' }] }, '待打印单据不完整'],
  [{ ...bills, bills: [] }, '待打印单据不完整'],
  [faceSheet, ''],
])('tells what a job lacks: %#', (job, fault) => {
  expect(faultOf(job)).toBe(fault)
})

describe('through the serial plug-in', () => {
  it('sends a bill and counts its copies; a label is not counted', async () => {
    const blueModule = plugin()
    serve('ÿ')
    await printOnBluetooth(bills, PRINTER, serialRoad(blueModule))
    await printOnBluetooth(faceSheet, PRINTER, serialRoad(blueModule))
    expect(blueModule.sendBytes).toHaveBeenCalledWith([0xC3, 0xBF], expect.anything())
    expect(counts()).toEqual([[{ billId: '1', billNo: 'XS1', printTimes: 2 }]])
    expect(device.requests.at(-1)).toMatchObject({
      url: expect.stringContaining('template/cpcl'),
      data: { requests: '[{"type":"request","url":"/face","data":{"ids":["9"]}}]', settings: '{"printCopies":3,"templateId":"7"}' },
    })
  })

  it.each([['{"success":false,"message":"模板不存在"}', '模板不存在'], ['', '打印失败']])('prints no refusal: %s', async (rendered, message) => {
    const blueModule = plugin()
    serve(rendered)
    await expect(printOnBluetooth(bills, PRINTER, serialRoad(blueModule))).rejects.toThrow(message)
    expect(blueModule.sendBytes).not.toHaveBeenCalled()
    expect(counts()).toEqual([])
  })

  it('tries to connect six times, each time it is asked to', async () => {
    const blueModule = plugin({ connect: answering(false, '设备不在附近') })
    const road = serialRoad(blueModule)
    for (const attempts of [6, 12]) {
      await expect(road.connectBluetooth(PRINTER)).rejects.toThrow('设备不在附近')
      expect(blueModule.connect).toHaveBeenCalledTimes(attempts)
    }
  })

  it.each(['connect', 'sendBytes'])('gives up on a printer that falls silent, and asks no second time: %s', async (call) => {
    vi.useFakeTimers()
    const blueModule = plugin({ [call]: vi.fn() })
    serve('x')
    const outcome = printOnBluetooth(bills, PRINTER, serialRoad(blueModule)).catch(({ message }) => message)
    await vi.advanceTimersByTimeAsync(30_000)
    vi.useRealTimers()
    expect(await outcome).toContain('没有响应')
    expect(blueModule[call as 'connect']).toHaveBeenCalledOnce()
    expect(counts()).toEqual([])
  })

  it('lets a receipt come out before it connects for the next one, and goes on where a printer falls silent', async () => {
    vi.useFakeTimers()
    const blueModule = plugin({ sendBytes: vi.fn() })
    serve('x')
    const road = serialRoad(blueModule)
    const outcomes = [1, 2, 3].map(printCopies => printOnBluetooth({ ...bills, printCopies }, PRINTER, road).catch(({ message }) => message))
    await vi.advanceTimersByTimeAsync(5000)
    expect(blueModule.connect).toHaveBeenCalledTimes(1)

    vi.mocked(blueModule.sendBytes).mock.lastCall![1]({ success: true, msg: '' })
    await vi.advanceTimersByTimeAsync(5000)
    expect(blueModule.connect).toHaveBeenCalledTimes(2)

    await vi.advanceTimersByTimeAsync(10_000)
    vi.mocked(blueModule.sendBytes).mock.lastCall![1]({ success: true, msg: '' })
    vi.useRealTimers()
    expect(await Promise.all(outcomes)).toEqual([undefined, expect.stringContaining('没有响应'), undefined])
  })

  it.each(['hasPermission', 'isOpen', 'openBT'])('prints the next receipt although the phone never answered for one before it: %s', async (call) => {
    vi.useFakeTimers()
    const silentOnce = { openBT: answering(true), isOpen: answering(call !== 'openBT'), [call]: answering(true).mockImplementationOnce(() => {}) }
    const blueModule = plugin(silentOnce)
    serve('x')
    const outcomes = [1, 2].map(printCopies => printOnBluetooth({ ...bills, printCopies }, PRINTER, serialRoad(blueModule)).catch(({ message }) => message))
    await vi.advanceTimersByTimeAsync(90_000)
    vi.useRealTimers()
    expect((await Promise.all(outcomes)).at(-1)).toBeUndefined()
    expect(blueModule.sendBytes).toHaveBeenCalled()
  })

  it('takes progress for no pairing, and pairs no bonded printer again', async () => {
    const road = serialRoad(plugin({
      listBondedBT: done => done({ success: true, msg: '', data: [{ address: 'known' }] }),
      pairBT(_, done) {
        done({ success: true, msg: '正在配对' })
        done({ success: false, msg: '配对被拒绝' })
      },
    }))
    await road.pairBluetooth('known')
    await expect(road.pairBluetooth('new')).rejects.toThrow('配对被拒绝')
  })
})

describe('by low energy', () => {
  function radio(script: Partial<LowEnergy>) {
    const calls = ['openAdapter', 'adapterState', 'connect', 'disconnect', 'write']
    return {
      ...Object.fromEntries(calls.map(call => [call, vi.fn(async () => {})])),
      services: async () => ['info', 'print', 'other'],
      characteristics: async (_, serviceId) => [{ uuid: 'in', properties: { write: serviceId !== 'info' } }],
      ...script,
    } as LowEnergy
  }

  it.each([
    ['will not close', () => Promise.reject(new Error('stuck'))],
    ['never says that it is closed', () => new Promise(() => {})],
  ])('writes to the first service that takes bytes, and has printed although the connection %s', async (_, disconnect) => {
    vi.useFakeTimers()
    const lowEnergy = radio({ disconnect })
    serve('x'.repeat(250))
    const printed = printOnBluetooth(bills, PRINTER, lowEnergyRoad(lowEnergy))
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    await printed
    const written = vi.mocked(lowEnergy.write).mock.calls.map(([{ serviceId }, bytes]) => [serviceId, bytes.byteLength])
    expect(written).toEqual([['print', 120], ['print', 120], ['print', 10]])
    expect(counts()).toHaveLength(1)
  })

  it('writes to the input of a serial radio, and not to the settings before it', async () => {
    const uuids = ['6DAA-4D02-ABF6-19569ACA69FE', 'ACA3-481C-91EC-D85E28A60318', '8841-43F4-A8D4-ECBE34729BB3'].map(end => `49535343-${end}`)
    const lowEnergy = radio({ characteristics: async () => uuids.map(uuid => ({ uuid, properties: { write: true } })) })
    serve('x')
    await printOnBluetooth(bills, PRINTER, lowEnergyRoad(lowEnergy))
    expect(vi.mocked(lowEnergy.write).mock.lastCall![0].characteristicId).toBe(uuids[2])
  })

  it('ends at once when the connection drops under a write that is never answered', async () => {
    let tell: (isConnected: boolean) => void
    const lowEnergy = radio({ connect: async (_, onStateChange) => tell = onStateChange, write: vi.fn(() => new Promise(() => tell(false))) })
    serve('x'.repeat(250))
    await expect(printOnBluetooth(bills, PRINTER, lowEnergyRoad(lowEnergy))).rejects.toThrow('打印失败')
    expect(lowEnergy.write).toHaveBeenCalledOnce()
    expect(counts()).toEqual([])
  })

  it('closes the adapter of a page that was left only once its receipt is out', async () => {
    let finish = () => {}
    const lowEnergy = radio({ write: vi.fn(() => new Promise<void>(resolve => finish = resolve)), closeAdapter: vi.fn(async () => {}) })
    serve('x')
    const road = lowEnergyRoad(lowEnergy)
    const printed = printOnBluetooth(bills, PRINTER, road)
    await vi.waitFor(() => expect(lowEnergy.write).toHaveBeenCalled())
    await road.closeBluetooth()
    expect(lowEnergy.closeAdapter).not.toHaveBeenCalled()
    finish()
    await printed
    await vi.waitFor(() => expect(lowEnergy.closeAdapter).toHaveBeenCalled())
  })

  it.each([
    [{ services: async () => ['info'] }, '未获取到打印特征值'],
    [{ characteristics: () => Promise.reject(new Error('busy')) }, '获取打印特征值失败'],
  ])('lets go of a printer that takes nothing: %#', async (script, message) => {
    const lowEnergy = radio(script)
    serve('x')
    await expect(printOnBluetooth(bills, PRINTER, lowEnergyRoad(lowEnergy))).rejects.toThrow(message)
    expect(lowEnergy.disconnect).toHaveBeenCalledOnce()
    expect(counts()).toEqual([])
  })
})

it('hands each cloud task its own page, however many are under way, and gives up where none comes', async () => {
  vi.useFakeTimers()
  /** The files on the phone, by their paths. */
  const files = new Map<string, string>()
  const folder = (path: string) => ({
    removeRecursively(done: () => void) {
      [...files.keys()].filter(file => file.startsWith(path)).forEach(file => files.delete(file))
      done()
    },
  })
  vi.stubGlobal('plus', {
    io: { resolveLocalFileSystemURL: (path: string, found: (entry: object) => void) => found(folder(path)) },
    downloader: {
      createDownload(url: string, { filename }: { filename: string }, done: (download: object, status: number) => void) {
        let hear = () => {}
        return {
          addEventListener: (_: string, listener: () => void) => hear = listener,
          start() {
            if (url.includes('templateId=6'))
              return
            // Slow, but never silent for a minute.
            setTimeout(() => hear(), 50_000)
            setTimeout(() => {
              files.set(filename, url)
              done({ filename, downloadedSize: 1, getResponseHeader: () => 'text/html' }, 200)
            }, 100_000)
          },
        }
      },
    },
  })
  vi.stubGlobal('location', { origin: '' })
  const uploaded: (string | undefined)[] = []
  device.onRequest = async ({ url }) => {
    await delay(10)
    return accepted(url.includes('template/all') ? { config: { jsonConfig: '{"page":{}}' } } : '')
  }
  device.onUpload = ({ filePath }) => {
    uploaded.push(files.get(filePath!))
    return { statusCode: 200, data: JSON.stringify({ success: true, result: { id: '1' } }) }
  }
  const outcomes = ['6', '7', '8'].map(templateId => printInCloud({ ...bills, templateId }, 'cloud').catch(({ message }) => message))
  await vi.advanceTimersByTimeAsync(300_000)
  vi.useRealTimers()
  expect(await Promise.all(outcomes)).toEqual(['打印失败', '', ''])
  vi.unstubAllGlobals()
  expect(uploaded).toEqual([expect.stringContaining('templateId=7'), expect.stringContaining('templateId=8')])
})
