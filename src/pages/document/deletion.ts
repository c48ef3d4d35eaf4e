import { path } from '@/core/request'
import type { Change } from '@/core/send'

/** Deletes a file of a record, from the list or from the screen that shows it. */
export const deletionOf = (id: number | string): Change => ({
  question: '确定删除该文件吗？',
  request: ['POST', path`Attach/Del/${id}`, {}],
  loading: '删除中',
  failed: '删除失败，请稍后重试！',
  done: '', // the list tells
  changes: ['Attach'],
})
