import type { PhotoGroup } from '@/api/visit'

/** The groups in which the photos of a visit are taken, and later shown. */
export const PHOTO_KINDS = [
  { matCode: 741100, taking: '陈列拍照', title: '陈列照片' },
  { matCode: 741110, taking: '竞品拍照', title: '竞品照片' },
  { matCode: 741999, taking: '其他拍照', title: '其他照片' },
]

export function fileIdsOf(group?: Pick<PhotoGroup, 'attachments'>): string[] {
  return (group?.attachments ?? '').split(',').filter(Boolean)
}

/** The groups of a record that hold anything. */
export function shownPhotos(groups?: PhotoGroup[] | null) {
  return (groups ?? [])
    .map(group => ({
      title: PHOTO_KINDS.find(({ matCode }) => matCode === Number(group.matCode))?.title,
      fileIds: fileIdsOf(group),
      remarks: group.remarks ?? '',
    }))
    .filter(({ fileIds, remarks }) => fileIds.length || remarks)
}
