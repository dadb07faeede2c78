export {
  getReportList,
  submitReportTask as getReportRealtime,
  submitReportTask as getReportTask,
  getReturnReason,
  getTreeLevel,
} from './reportTask'
