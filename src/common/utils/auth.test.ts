import type { SystemSetup } from '../types'
import { beforeEach, describe, expect, it } from 'vitest'
import { getBusiSetup, getDictsByCode, getDictText, getTlbList, setPerms, setSystemSetup, setTenantId } from './auth'
import { getStorageByKey, setStorageByKey } from './encodedStorage'
import { hasPermission } from './permission'

function item(dictCode: string, itemValue: string | number, itemText: string, sortValue: string, status = '1') {
  return { dictCode, itemValue: itemValue as string, itemText, sortValue, status }
}

const setup: SystemSetup = {
  busiSetup: { enableBatchMgnt: true },
  tlbListRow: [{ code: 1, label: '打印' }],
  dictSetup: [
    item('unit', '10', '箱', '10'),
    item('unit', '0', '瓶', '9'),
    item('unit', 3, '袋', '1', '0'),
    item('colour', '0', '红', '1'),
  ],
}

describe('business setup', () => {
  it('is nothing before a login', () => {
    expect([getBusiSetup(), getTlbList(), getDictsByCode('unit')]).toEqual([undefined, undefined, undefined])
    expect(getDictText('0', 'unit')).toBe('')
  })

  describe('of a tenant', () => {
    beforeEach(() => {
      setTenantId('7')
      setSystemSetup(setup)
    })

    it('lists the entries of a dictionary by their number', () => {
      expect(getDictsByCode('unit')!.map(unit => unit.itemText)).toEqual(['瓶', '箱'])
      expect(getDictsByCode('unit', true)!.map(unit => unit.itemText)).toEqual(['袋', '瓶', '箱'])
      expect(getDictsByCode('none')).toEqual([])
    })

    it.each([
      ['0', '瓶'],
      [0, ''],
      [10, '箱'],
      ['3', '袋'],
      [undefined, ''],
      ['99', ''],
    ])('names the value %j', (value, text) => {
      expect(getDictText(value, 'unit')).toBe(text)
    })

    it('is not changed by what a page does with it', () => {
      getBusiSetup()!.enableBatchMgnt = false
      getDictsByCode('unit')![0].itemText = 'x'
      getTlbList()![0].label = 'x'
      expect(getBusiSetup()).toEqual(setup.busiSetup)
      expect(getDictText('0', 'unit')).toBe('瓶')
      expect(getTlbList()).toEqual(setup.tlbListRow)
    })

    it('stays with its tenant', () => {
      setTenantId('8')
      expect(getBusiSetup()).toBeUndefined()
      setTenantId('7')
      expect(getBusiSetup()).toEqual(setup.busiSetup)
    })
  })
})

it('knows what the user may do', () => {
  expect(hasPermission('bill:sale:save')).toBe(false)
  setPerms([{ action: 'bill:sale:save' }, { action: 'sys:param' }])
  expect(hasPermission('sys:param')).toBe(true)
  expect(hasPermission('sys')).toBe(false)
  expect(hasPermission(['report:saling:query', 'sys:param'])).toBe(true)
  expect(hasPermission()).toBe(false)
})

it('keeps a form as encoded text', () => {
  expect(getStorageByKey('form')).toEqual({})
  const form = { remarks: '100% "好" 😀'.slice(0, -1), amount: 5 }
  setStorageByKey('form', form)
  expect(getStorageByKey('form')).toEqual(form)
})
