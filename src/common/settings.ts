/** The company's own addresses and names, given when the app is built. */
export const settings = {
  userAgreementPageUrl: import.meta.env.VITE_USER_AGREEMENT_URL ?? '',
  privacyPolicyPageUrl: import.meta.env.VITE_PRIVACY_POLICY_URL ?? '',
  /** Where a new version comes from: the package itself, or the app's page in a market. */
  packageUrl: import.meta.env.VITE_PACKAGE_URL ?? '',
  packageId: import.meta.env.VITE_PACKAGE_ID ?? '',
  appStoreUrl: import.meta.env.VITE_APP_STORE_URL ?? '',
  appGalleryUrl: import.meta.env.VITE_APP_GALLERY_URL ?? '',
  /** Whom to ask for functions that need approval. */
  menuDepartment: import.meta.env.VITE_MENU_DEPARTMENT ?? '信息部',
  /** Who may countersign a memo, joined with ","; everyone while nobody is named. */
  countersigners: import.meta.env.VITE_COUNTERSIGNERS ?? '',
  nameSeals: import.meta.env.VITE_NAME_SEALS ?? '',
  /** The picture above the business analysis. */
  analysisHeaderUrl: import.meta.env.VITE_ANALYSIS_HEADER_URL ?? '/analysis.svg',
  /** Who sees made-up people in place of the address book, as app reviewers should. */
  testAccount: import.meta.env.VITE_TEST_ACCOUNT ?? '',
}
