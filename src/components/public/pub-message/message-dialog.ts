import type { MessageRecord } from '@/common/utils/plugin'

/** What a rule of the server has to say about a bill or a record. */
export interface Finding {
  handleMsg?: string
  /** The heading under which findings are grouped. */
  handleTitle?: string
  /** Refuses the action for good: the user can't have this finding ignored. */
  isBlockEx?: boolean
}

interface FindingGroup {
  /** Missing for a finding that stands alone. */
  title?: string
  texts: string[]
}

export interface MessageDialog {
  title: string
  text: string
  /** Shown in place of the text when there are any. */
  groups: FindingGroup[]
  /** The user may repeat the action and have the findings ignored. */
  canGoOn: boolean
}

const TITLE = '提示'
const NO_ANSWER = '请求失败，可能原因：网络异常！'

function findingsIn(list: unknown): Finding[] {
  return Array.isArray(list) ? list.filter(Boolean) : []
}

/** Puts the findings without a heading first, then a group for each heading. Equal texts are shown once. */
export function groupFindings(findings: Finding[]): FindingGroup[] {
  const alone: FindingGroup[] = []
  const groups = new Map<string, FindingGroup>()
  const seen = new Set<string>()
  for (const { handleMsg, handleTitle: title } of findings) {
    if (!handleMsg || seen.has(handleMsg))
      continue
    seen.add(handleMsg)
    if (!title) {
      alone.push({ texts: [handleMsg] })
      continue
    }
    const group = groups.get(title) ?? { title, texts: [] }
    groups.set(title, group)
    group.texts.push(handleMsg)
  }
  return [...alone, ...groups.values()]
}

/** What to show for a request that failed, or that the server has doubts about. */
export function toDialog(record: MessageRecord): MessageDialog {
  const plain = (text?: string, title = record.errorTitle): MessageDialog =>
    ({ title: title || TITLE, text: text || NO_ANSWER, groups: [], canGoOn: false })

  if (record.errMsg !== undefined)
    return plain(NO_ANSWER, TITLE)

  const { result } = record
  const [stopping] = findingsIn((result as { handles?: unknown } | null | undefined)?.handles)
  if (stopping)
    return plain(stopping.handleMsg)
  if (record.success)
    return plain()

  const findings = findingsIn(result)
  const groups = groupFindings(findings)
  if (!groups.length)
    return plain(record.message)
  return { ...plain(), groups, canGoOn: !findings.some(finding => finding.isBlockEx) }
}
