/** The company's own addresses and names. They are set when the app is built. */
export const settings = {
  userAgreementPageUrl: import.meta.env.VITE_USER_AGREEMENT_URL ?? '',
  privacyPolicyPageUrl: import.meta.env.VITE_PRIVACY_POLICY_URL ?? '',
  /** Where a new version comes from: the package itself, or the app's page in a market. */
  packageUrl: import.meta.env.VITE_PACKAGE_URL ?? '',
  packageId: import.meta.env.VITE_PACKAGE_ID ?? '',
  appStoreUrl: import.meta.env.VITE_APP_STORE_URL ?? '',
  appGalleryUrl: import.meta.env.VITE_APP_GALLERY_URL ?? '',
  /** The company's legal name, above memos that name no company. */
  companyName: import.meta.env.VITE_COMPANY_NAME ?? '',
  /** The department that opens functions which need approval. */
  menuDepartment: import.meta.env.VITE_MENU_DEPARTMENT ?? '信息部',
  /** The people who may countersign a memo, joined with ","; by default everyone. */
  countersigners: import.meta.env.VITE_COUNTERSIGNERS ?? '',
  nameSeals: import.meta.env.VITE_NAME_SEALS ?? '',
  /** Ids of purchasing records: the category of additives, and the projects that show them under other names. */
  additiveCategory: import.meta.env.VITE_ADDITIVE_CATEGORY ?? '417',
  renamingProjects: import.meta.env.VITE_RENAMING_PROJECTS ?? '110,109,108,107,104,102,100,89,87,75',
  /** The kind of purchase whose goods are listed in files. */
  filePurchase: import.meta.env.VITE_FILE_PURCHASE ?? '15',
  /** The picture above the business analysis. */
  analysisHeaderUrl: import.meta.env.VITE_ANALYSIS_HEADER_URL ?? '/analysis.svg',
  /** The host of the two portraits beside comments, without a "/" at its end. */
  fileHostUrl: import.meta.env.VITE_FILE_HOST_URL ?? '',
  /** The site that shows vehicles on a map, without a "/" at its end. */
  mapUrl: import.meta.env.VITE_MAP_URL ?? '',
  /** The address of map tiles, with {x}, {y} and {z} in it. Without one, maps have a plain ground. */
  mapTilesUrl: import.meta.env.VITE_MAP_TILES_URL ?? '',
  /** The first password of a new customer's ordering account. */
  initialCustomerPassword: import.meta.env.VITE_INITIAL_CUSTOMER_PASSWORD ?? '',
  /** The messenger's page from which invoices are taken over. */
  messengerInvoicesUrl: import.meta.env.VITE_MESSENGER_INVOICES_URL ?? '',
  /** The nickname of the app's reviewer, who sees made-up people in place of the address book. */
  testAccount: import.meta.env.VITE_TEST_ACCOUNT ?? 'APP测试账号',
}
