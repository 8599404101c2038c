/*
 * Maps each kind of personnel document to a loader for its approval view. The modules are imported
 * inside the loaders, so opening one kind doesn't fetch the code of the others. Four kinds are
 * combined here with separate sections and details of the applicant; the rest use what their
 * module exports.
 */
import { approvalView, type Approvals } from '@/documents/approval/approvalView'

/**
 * Shared by the two kinds whose sections live in one module; a repeated import gives the same
 * module again.
 */
const views = () => import('./approvalViews')

export const approvals: Approvals<'personnel'> = {
  trainApplication: async () =>
    approvalView((await import('./training')).training, {
      sections: (await views()).trainingSections,
      // The keys must be the field names that the sections read. What the document holds is kept
      // where a detail is null or undefined, but not where it is an empty text.
      fills: ({ name, department }, doc) => ({
        submitAuditUser: name ?? doc.submitAuditUser,
        deptName: department ?? doc.deptName,
      }),
    }),
  confidentialApplication: async () =>
    approvalView((await import('./confidentialAgreement')).confidentialAgreement, {
      sections: (await views()).confidentialAgreementSections,
      fills: ({ name, department }, doc) => ({
        employeeName: name ?? doc.employeeName,
        departmentName: department ?? doc.departmentName,
      }),
    }),
  resignApplication: async () =>
    approvalView((await import('./resignation')).resignation, {
      sections: (await import('./resignationView')).resignationSections,
      fills: ({ name, department }, doc) => ({
        nickName: name ?? doc.nickName,
        deptName: department ?? doc.deptName,
      }),
    }),
  handoverApplication: async () =>
    approvalView((await import('./departure')).departure, {
      sections: (await import('./departureView')).departureSections,
      // Only the department is filled in for a handover.
      fills: ({ department }) => ({ deptName: department }),
    }),
  // From here on the export is handed over as it is, without `approvalView`.
  onboardingApplication: async () => (await import('./onboarding')).onboarding,
  employeeConfirmation: async () => (await import('./confirmation')).confirmation,
  contractRenewal: async () => (await import('./laborContract')).laborContract,
  employeeContractStop: async () => (await import('./contractTermination')).contractTermination,
  publicArticle: async () => (await import('./documentIssuance')).documentIssuance,
  extraHeadcountApplication: async () => (await import('./planAdditionalPersonnel')).planAdditionalPersonnel,
  postChange: async () => (await import('./postChange')).postChange,
}
