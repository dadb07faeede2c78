import type { Editor } from './editors'
import type { GoodsForm } from './model'
import type { Steps } from './tabs'
import type { GoodsDetail } from '@/api/goods'
import { batchMultiflavor, createGoodsCode, getDetail, getPriceType, goodsSave } from '@/api/goods'
import { getUUID } from '@/common/utils/index'
import { goBack } from '@/common/utils/navigation'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { GOODS_FORM } from '@/composables/records/additions'
import { useRecordForm } from '@/composables/records/useRecordForm'
import { useHandedOver, useHandOver } from '@/composables/useHandOver'
import { useWrite } from '@/composables/useWrite'
import { storedAs } from '@/composables/write'
import { DeleteSubGoodsTip, GOODS_CHANGED, helpContent, MultiflavorTip } from '../constants'
import { removeFlavour } from './changes'
import { unitValuesEditor } from './editors'
import { UNIT_PAGE } from './flavourPages'
import { blankGoods, handleEditBasicInfoData, handleFinallyData, handlePriceList } from './model'
import { tabsOf } from './tabs'

const BATCHES = { modifyContent: 1, key: 'isEnableExpiration' } as const
const FLAVOURS = { modifyContent: 2, key: 'isMultiflavor' } as const

interface Popups {
  setUpUnits: () => void
  edit: (editor: Editor) => void
}

export function useGoodsForm({ setUpUnits, edit }: Popups) {
  const { answer: tellOpener } = useHandedOver(GOODS_FORM)
  const { write } = useWrite()

  const form = useRecordForm<GoodsForm>({
    title: isAdd => isAdd ? '新增商品' : '编辑商品',
    help: helpContent,
    blank: blankGoods,
    async create(): Promise<Partial<GoodsForm>> {
      const [created, types] = await Promise.all([createGoodsCode(), getPriceType()])
      const { id, unitList, ...proposed } = created ?? {}
      const priceTypeList = types ?? []
      // Units may have been chosen, and flavours added, while the server could not be reached.
      form.model.subGoodsList.forEach(flavour => flavour.priceList = handlePriceList(priceTypeList, flavour.unitList, flavour.cachePriceList))
      return { ...proposed, id: id || await getUUID(), ...unitList?.length && { unitList }, priceTypeList, priceList: handlePriceList(priceTypeList, form.model.unitList) }
    },
    async load(goodsId) {
      const [stored, types] = await Promise.all([getDetail<GoodsDetail>({ goodsId }), getPriceType()])
      return stored && handleEditBasicInfoData(stored, types ?? [])
    },
    tabs: goods => tabsOf(goods, stepsFor(goods)),
    beginsWithFirst: true,
    save: goods => goodsSave(handleFinallyData(goods)),
    tells: [GOODS_CHANGED],
    saved: ({ answer, cheer, leave }) => leave(async () => {
      await goBack()
      tellOpener()
      if (answer)
        cheer()
    }),
  })

  const toUnitPage = useHandOver(UNIT_PAGE, flavours => form.model.subGoodsList = flavours)

  /** Stored goods are switched on the server at once. The promise resolves only when it has agreed: till then the switch stays as it was. */
  async function switchStored({ modifyContent, key }: typeof BATCHES | typeof FLAVOURS, status: boolean): Promise<boolean> {
    const { id } = form.model
    return form.isAdd || new Promise(resolve => write<unknown>({
      record: id,
      send: () => batchMultiflavor({ goodsId: id, modifyContent, status }),
      landed: storedAs(() => getDetail<GoodsDetail>({ goodsId: id }), ({ baseInfo }) => Boolean(baseInfo[key]) === status),
      done: () => resolve(true),
      tells: [GOODS_CHANGED],
    }))
  }

  function stepsFor(goods: GoodsForm): Steps {
    return {
      setUpUnits,
      editUnitValues: field => edit(unitValuesEditor(goods, field)),
      editFlavourValues: field => toUnitPage({ subGoodsList: goods.subGoodsList, field }),
      async removeFlavour(index) {
        const verb = goods.subGoodsList[index].baseInfo.isFlavorAddByLink ? '解除' : '删除'
        if (await askUser({ title: '提示', content: verb + DeleteSubGoodsTip }))
          removeFlavour(goods, index)
      },
      maySwitchBatches: isOn => switchStored(BATCHES, isOn),
      async maySwitchFlavours(isOn) {
        if (goods.subGoodsList.length) {
          toast('当前商品存在口味信息，请解除后操作')
          return false
        }
        return (!isOn || await askUser({ title: '提示', content: MultiflavorTip })) && switchStored(FLAVOURS, isOn)
      },
    }
  }

  return form
}
