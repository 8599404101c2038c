import { mainClient } from '@/common/request'
import { uploadFile } from './files'

/** A signature or an opinion that an approver adds to a decision. */
export interface SignDetail {
  businessId: number | string
  flowType: string
  /** The node, or the name under which the opinion is filed. */
  auditPointName: string
  signName?: string
  auditRemark?: string
  /** Of a drawn signature. */
  fileKey?: string
  /** 1 = the picture is stored upright, as it was drawn. */
  plateFlag?: 1
  /** The token of an approval session; by default the user's own session signs. */
  token?: string
}

export const updateSigndetail = (detail: SignDetail) => mainClient.postJson('datamanager/signdetail', detail)

/** Stores a drawn picture as the signature of a document, and answers the picture's key. */
export async function storeSignature(image: File, detail: SignDetail): Promise<string> {
  const { fileKey } = await uploadFile({ file: image, token: detail.token })
  await updateSigndetail({ ...detail, fileKey })
  return fileKey
}
