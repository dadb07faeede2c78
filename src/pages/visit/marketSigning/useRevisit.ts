import type { RevisitRequirement } from '@/api/activityVisit'
import { ref, shallowRef } from 'vue'
import { visitAttachmentInfo, visitInfo, visitSave } from '@/api/activityVisit'
import { escapeHtml } from '@/common/utils/html'
import { askUser } from '@/common/utils/plugin'
import { toast } from '@/common/utils/toast'
import { useLatest } from '@/composables/useLatest'
import { useMask } from '@/composables/useMask'
import { useWayOut } from '@/composables/useWayOut'
import { onLoad } from '@/platform/page-load'
import { REVISIT_DONE } from './revisits'

/** The photos of one revisit: those still to be taken, or those that were saved. */
export function useRevisit() {
  const { ask, failed } = useLatest()
  const { attempt, isBusy } = useMask()
  const { backLater, isClosed } = useWayOut()

  let visitRequireId = ''
  const requirement = shallowRef<RevisitRequirement>()
  const blocks = ref<{ photoType: string, fileIds: string[] }[]>([])
  const remarks = shallowRef<string[]>([])
  const isSaved = ref(false)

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
        block.fileIds = saved?.attachmentsList?.find(({ photoType }) => photoType === block.photoType)?.fileInfos?.map(({ id }) => id) ?? []
    })
  }

  onLoad((query) => {
    visitRequireId = query.visitRequireId ?? ''
    load()
  })

  async function save(ignoreError = false): Promise<unknown> {
    const bare = blocks.value.find(({ fileIds }) => !fileIds.length)
    if (bare)
      return toast(`${bare.photoType}不能为空`)
    if (isBusy.value || isSaved.value)
      return

    const attachmentList = blocks.value.map(({ photoType, fileIds }) => ({ photoType, photoIds: fileIds.join() }))
    const answer = await attempt(async () => await visitSave({ visitId: requirement.value?.visitId, attachmentList, ignoreError }) ?? {})
    if (!answer)
      return
    if (!answer.handles)
      return toast('图片信息不能为空')
    const [warning] = answer.handles
    if (warning)
      return !isClosed() && await askUser({ title: '提示', content: escapeHtml(warning.handleMsg) }) && save(true)

    isSaved.value = true
    uni.showToast({ title: '回访拍照完成!', icon: 'success' })
    uni.$emit(REVISIT_DONE)
    backLater(1000)
  }

  return { requirement, blocks, remarks, failed, load, save }
}
