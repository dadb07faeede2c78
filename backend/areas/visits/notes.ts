import type { ListQuery } from '../../kit/records'
import type { Caller, Session } from '../../system/session'
import type { StoredNote } from './model'
import type { NoteBody, NoteRow } from '@/api/visit'
import { Hono } from 'hono'
import { now } from '../../kit/dates'
import { answer, bodyOf, Refusal } from '../../kit/envelope'
import { idOf, newId } from '../../kit/make'
import { containedIn, equalTo, Records } from '../../kit/records'
import { customersOf } from '../../master/customers'
import { operatorsOf } from '../../master/staff'
import { notesOf } from './store'

const POST = '20'
const CATEGORY = { ALL: '10', OWN: '20', RECEIVED: '30', ENTRUSTED: '40' }

/** The record that says whether the caller is done with a note: the note itself, or his mention in it. Nothing if the note isn't for him. */
function readerOf(note: StoredNote, { user }: Caller): { isDone?: boolean } | undefined {
  return note.createBy === user.userId ? note : note.atUsers.find(({ userId }) => userId === user.userId)
}

const rowId = (note: StoredNote, { user }: Caller) => idOf('reader', note.id, user.userId)

const readable = (caller: Caller) => notesOf(caller.tenant).filter(note => readerOf(note, caller))

export function openNotes(caller: Caller): StoredNote[] {
  return readable(caller).filter(note => !readerOf(note, caller)!.isDone)
}

function findNote(caller: Caller, isWanted: (note: StoredNote) => boolean): StoredNote {
  const note = readable(caller).find(isWanted)
  if (!note)
    throw new Refusal('速记不存在或已被删除')
  return note
}

function ownNote(caller: Caller, id?: string): StoredNote {
  const note = findNote(caller, note => note.id === id)
  if (note.createBy !== caller.user.userId)
    throw new Refusal('只能修改或删除自己创建的速记')
  return note
}

function categoryOf({ createBy, atUsers }: StoredNote, { user }: Caller): string {
  if (createBy !== user.userId)
    return CATEGORY.RECEIVED
  return atUsers.length ? CATEGORY.ENTRUSTED : CATEGORY.OWN
}

function rowOf(note: StoredNote, caller: Caller): NoteRow & { category: string, atCustomerIds: string[] } {
  const { id, shorthandType, title, remarks, createBy, createName, createTime, atUsers, atCustomerIds } = note
  const colleagues = operatorsOf(caller.tenant).rows.filter(({ userId }) => atUsers.some(mention => mention.userId === userId))
  const customers = customersOf(caller.tenant).rows.filter(customer => atCustomerIds.includes(customer.id))
  const firstNames = (named: { name: string }[]) => named.slice(0, 2).map(({ name }) => `@${name}`).join(' ')
  return {
    id: rowId(note, caller),
    shorthandId: id,
    shorthandType,
    title,
    remarks,
    isDone: Boolean(readerOf(note, caller)!.isDone),
    createBy,
    createName,
    createTimeName: createTime.slice(5, 16),
    atUserName: firstNames(colleagues),
    atUserCount: colleagues.length,
    ...customers.length === 1 ? { customerName: customers[0].name } : { atCustomerName: firstNames(customers), atCustomerCount: customers.length },
    category: categoryOf(note, caller),
    atCustomerIds,
  }
}

function save(caller: Caller, { id, shorthandType, remarks, title, atUsers, atCustomerIds = [], fileIds }: NoteBody): void {
  const { tenant, user, member } = caller
  if (!remarks?.trim())
    throw new Refusal('没有内容')
  if (shorthandType === POST && member.role !== 'manager')
    throw new Refusal('只有管理员可以发文')

  const known = id ? ownNote(caller, id) : undefined
  const note: StoredNote = {
    ...known ?? { id: newId(), createBy: user.userId, createName: user.name, createTime: now(), isDone: false },
    shorthandType,
    remarks,
    atCustomerIds,
    title: title ?? known?.title ?? '',
    fileIds: fileIds ?? known?.fileIds ?? [],
    atUsers: atUsers?.map(({ userId }) => known?.atUsers.find(mention => mention.userId === userId) ?? { userId, isDone: false }) ?? known?.atUsers ?? [],
  }
  if (known)
    Object.assign(known, note)
  else
    notesOf(tenant).unshift(note)
}

export const notes = new Hono<Session>()
  .post('/mkt/shorthand/list', async (c) => {
    const rows = new Records(readable(c.var).map(note => rowOf(note, c.var)), { filters: {
      keywords: containedIn('createName', 'title', 'remarks'),
      isDone: equalTo('isDone'),
      customerId: ({ atCustomerIds }, wanted) => atCustomerIds.includes(String(wanted)),
      category: ({ category }, wanted) => [CATEGORY.ALL, category].includes(String(wanted)),
    } })
    return answer(c, rows.page(await bodyOf<ListQuery>(c)))
  })
  .get('/mkt/shorthand/backlog/quantity', c => answer(c, openNotes(c.var).length))
  .get('/mkt/shorthand/info', (c) => {
    const note = findNote(c.var, ({ id }) => id === c.req.query('shorthandId'))
    return answer(c, { ...note, isDoneCount: note.atUsers.filter(({ isDone }) => isDone).length })
  })
  .post('/mkt/shorthand/save', async (c) => {
    save(c.var, await bodyOf<NoteBody>(c))
    return answer(c)
  })
  .get('/mkt/shorthand/update/status', (c) => {
    const note = findNote(c.var, note => rowId(note, c.var) === c.req.query('shorthandId'))
    readerOf(note, c.var)!.isDone = c.req.query('status') === 'true'
    return answer(c)
  })
  .get('/mkt/shorthand/delete', (c) => {
    const all = notesOf(c.var.tenant)
    all.splice(all.indexOf(ownNote(c.var, c.req.query('shorthandId'))), 1)
    return answer(c)
  })
