import type { Query } from './statements'
import { expect, it } from 'vitest'
import { BadArgument, createStatement, insertStatements, selectStatement } from './statements'

it.each<[Partial<Query>, string]>([
  [{ order: 'age DESC' }, 'ORDER BY age DESC LIMIT 10'],
  [{ page: [1, 5] }, 'LIMIT 0,5'],
  [{ page: [3] }, 'LIMIT 20,10'],
  [{ page: [-2, 5] }, 'LIMIT 0,5'],
  [{ page: [0, 5] }, 'LIMIT 10'],
])('a query with %j ends in %s', (query, end) => {
  expect(selectStatement({ table: 'student', ...query })).toBe(`SELECT * FROM student ${end}`)
})

it('a quote in a text does not end it', () => {
  expect(insertStatements('student', { name: 'x\'); DROP TABLE student; --', age: null, isNew: true }))
    .toEqual(['INSERT INTO student (name,age,isNew) VALUES(\'x\'\'); DROP TABLE student; --\',NULL,1)'])
})

const SQL = '1; DROP TABLE student' as never

it.each([
  ['a table', () => selectStatement({ table: SQL })],
  ['a limit', () => selectStatement({ table: 'student', limit: SQL })],
  ['a page', () => selectStatement({ table: 'student', page: [1, SQL] })],
  ['a column', () => createStatement('student', [{ field: SQL, type: 'text' }])],
  ['a length', () => createStatement('student', [{ field: 'name', type: 'char', length: SQL }])],
  ['a key', () => insertStatements('student', { [SQL]: 1 })],
  ['a value that is no text', () => insertStatements('student', { name: [SQL] as never })],
])('no SQL gets in as %s', (_, build) => {
  expect(build).toThrow(BadArgument)
})
