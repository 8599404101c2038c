import { approvalView, asView, type Approvals } from '@/documents/approval/approvalView'

export const approvals: Approvals<'personnel'> = {
  trainApplication: async () =>
    approvalView((await import('./training')).training, ({ name, department }, doc) => ({
      submitAuditUser: name ?? doc.submitAuditUser,
      deptName: department ?? doc.deptName,
    })),
  confidentialApplication: async () =>
    approvalView(
      (await import('./confidentialAgreement')).confidentialAgreement,
      ({ name, department }, doc) => ({
        employeeName: name ?? doc.employeeName,
        departmentName: department ?? doc.departmentName,
      }),
    ),
  resignApplication: async () =>
    approvalView((await import('./resignation')).resignation, ({ name, department }, doc) => ({
      nickName: name ?? doc.nickName,
      deptName: department ?? doc.deptName,
    })),
  handoverApplication: async () =>
    approvalView((await import('./departure')).departure, ({ department }) => ({
      deptName: department,
    })),
  onboardingApplication: async () => asView((await import('./onboarding')).onboarding),
  employeeConfirmation: async () => asView((await import('./confirmation')).confirmation),
  contractRenewal: async () => asView((await import('./laborContract')).laborContract),
  employeeContractStop: async () => asView((await import('./contractTermination')).contractTermination),
  publicArticle: async () => asView((await import('./documentIssuance')).documentIssuance),
  extraHeadcountApplication: async () =>
    asView((await import('./planAdditionalPersonnel')).planAdditionalPersonnel),
  postChange: async () => asView((await import('./postChange')).postChange),
}
