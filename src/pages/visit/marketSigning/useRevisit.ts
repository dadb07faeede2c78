import type { RevisitAnswer, RevisitAttachments, RevisitRequirement } from '@/api/activityVisit'
import { xor } from 'es-toolkit'
import { ref, shallowRef } from 'vue'
import { visitAttachmentInfo, visitInfo, visitSave } from '@/api/activityVisit'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { takenOnce } from '@/composables/takenOnce'
import { useLatest } from '@/composables/useLatest'
import { useWayOut } from '@/composables/useWayOut'
import { useWrite } from '@/composables/useWrite'
import { onLoad } from '@/platform/page-load'
import { REVISIT_DONE } from './revisits'

function photosIn(saved: RevisitAttachments | null, photoType: string) {
  return saved?.attachmentsList?.find(group => (group.photoType ?? '') === photoType)?.fileInfos?.map(({ id }) => String(id)) ?? []
}

/** The photos of one revisit: those still to be taken, or those that were saved. */
export function useRevisit() {
  const { ask, failed } = useLatest()
  const { backFrom, backLater, isClosed } = useWayOut()

  let visitRequireId = ''
  const requirement = shallowRef<RevisitRequirement>()
  const blocks = ref<{ photoType: string, fileIds: string[] }[]>([])
  const remarks = shallowRef<string[]>([])
  const isSaved = ref(false)
  const { write, isUnsaved } = useWrite(() => JSON.stringify(blocks.value))

  backFrom(() => !isSaved.value && !requirement.value?.isVisited && isUnsaved(blocks.value.some(({ fileIds }) => fileIds.length > 0)))

  async function load() {
    const isKnown = await ask(() => visitInfo({ visitRequireId }), (found) => {
      requirement.value = found
      blocks.value = (found.photoTypeList?.length ? found.photoTypeList : ['']).map(photoType => ({ photoType, fileIds: [] }))
    })
    if (!isKnown || !requirement.value?.isVisited)
      return
    await ask(() => visitAttachmentInfo({ id: visitRequireId }), (saved) => {
      remarks.value = saved?.remarkList ?? []
      for (const block of blocks.value)
        block.fileIds = photosIn(saved, block.photoType)
    })
  }

  onLoad((query) => {
    visitRequireId = query.visitRequireId ?? ''
    load()
  })

  function save(ignoreError = false) {
    const bare = blocks.value.find(({ fileIds }) => !fileIds.length)
    if (bare)
      return toast(`${bare.photoType}不能为空`)
    if (isSaved.value)
      return

    const sent = blocks.value.map(({ photoType, fileIds }) => ({ photoType, fileIds: [...fileIds] }))
    const attachmentList = sent.map(({ photoType, fileIds }) => ({ photoType, photoIds: fileIds.join() }))
    const visitId = requirement.value?.visitId
    return write<RevisitAnswer, RevisitAttachments>({
      record: visitId,
      send: () => visitSave({ visitId, attachmentList, ignoreError }),
      closing: takenOnce({
        what: '回访照片',
        read: async () => (await visitInfo({ visitRequireId })).isVisited ? visitAttachmentInfo({ id: visitRequireId }) : undefined,
        isSame: saved => sent.every(({ photoType, fileIds }) => !xor(photosIn(saved, photoType), fileIds).length),
        told: finish,
      }),
      done: answer => 'success' in answer ? judge(answer) : finish(),
      tells: [REVISIT_DONE],
    })
  }

  async function judge({ success, result, message }: RevisitAnswer) {
    const [warning] = result?.handles ?? []
    if (!warning)
      return success && result ? finish() : toast((!success && message) || '图片信息不能为空')
    if (!isClosed() && await askUser({ title: '提示', content: escapeHtml(warning.handleMsg) }))
      save(true)
  }

  function finish() {
    isSaved.value = true
    uni.showToast({ title: '回访拍照完成!', icon: 'success' })
    backLater(1000)
  }

  return { requirement, blocks, remarks, failed, load, save }
}
