import { mainClient } from '@/common/request'
import { uploadFile } from './files'

/** What an approver leaves at a node beside the decision itself. */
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
  /** The session to sign under, where that isn't the user's own. */
  token?: string
}

export const updateSigndetail = (detail: SignDetail) => mainClient.postJson('datamanager/signdetail', detail)

/** The one way from a drawing to the signature of a document; answers the picture's key. */
export async function storeSignature(image: File, detail: SignDetail): Promise<string> {
  const { fileKey } = await uploadFile({ file: image, token: detail.token })
  await updateSigndetail({ ...detail, fileKey })
  return fileKey
}
