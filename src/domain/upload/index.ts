export { obsUpload } from './obsUpload'
export { chooseOssUploadFile } from './ossUpload'
export { upload, uploadFile } from './upload'
