import { getDictText } from '@/common/utils/auth'
import { calc } from '@/common/utils/calc'
import { goBack, navigateTo } from '@/common/utils/navigation'
import { hasPermission } from '@/common/utils/permission'

/** What templates may call without an import. Scripts import the functions themselves. */
export const helpers = {
  calc,
  formatDictText: getDictText,
  goBack,
  hasPermission,
  navigateTo,
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $app: typeof helpers
  }
}
