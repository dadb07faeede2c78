import { request } from '@/common/utils/request'

interface RoleRecord {
  id: string
  roleName: string
  isStop: boolean
}

export function getRoleList(query: { pageNo: number, pageSize: number }) {
  return request<RoleRecord[] | null>({ url: 'sys/role/list', data: query })
}
