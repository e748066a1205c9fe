export type { FileRecord } from './file'
export { obsUpload } from './obsUpload'
export { chooseOssUploadFile } from './ossUpload'
export { upload, uploadFile, type Uploaded } from './upload'
