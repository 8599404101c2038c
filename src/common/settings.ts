/** The company's own addresses and names, given when the app is built. */
export const settings = {
  userAgreementPageUrl: import.meta.env.VITE_USER_AGREEMENT_URL ?? '',
  privacyPolicyPageUrl: import.meta.env.VITE_PRIVACY_POLICY_URL ?? '',
}
