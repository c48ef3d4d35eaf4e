// The rows of a visit report, but for the present suppliers.
import type { Ref } from 'vue'
import { usePage } from '@/core/page'
import { useFormPickers, type PickedCustomer } from '@/parts/form/formPickers'
import type { FormRow, FormSection } from '@/parts/form/forms'
import type { DevelopmentStageChoice } from '@/records/visitReport'
import { saysNothing } from './visitChecks'
import { templates, type VisitForm } from './visitForm'

type Row = FormRow<VisitForm>

interface Around {
  /**
   * Read only when the 批阅人 row's text is asked for, so the name may be filled in after the rows
   * have been built.
   */
  reviewer: Readonly<Ref<string>>
  /** The report is about this customer and no other. */
  isSettled: boolean
  choose: (customer: PickedCustomer) => void
}

/**
 * The rows are built once per call, but their callbacks take the form as an argument or read
 * visit.value when they run, so they also work after the form object has been replaced.
 */
export function useVisitRows(visit: Ref<VisitForm>, around: Around): FormSection<VisitForm>[] {
  const { reviewer, isSettled, choose } = around
  const { offer, openWin, windowName } = usePage()
  const { colleaguesRow, openColleagues, openCustomer } = useFormPickers()

  // What is passed as more is spread last and wins over the defaults: 拜访内容 swaps the placeholder
  // for its template, yet keeps its star.
  const typed = (label: string, field: keyof VisitForm, max: number, more?: Partial<Row>): Row => ({
    label,
    field,
    max,
    star: true,
    placeholder: '请填写',
    ...more,
  })

  // The types would let cc go with followNames, so each caller has to pass the ids and names that
  // belong together. The placeholder stands after the spread to win over one from colleaguesRow.
  const colleagues = (
    label: string,
    ids: 'fellowWorkers' | 'cc',
    names: 'followNames' | 'ccNames',
  ) => ({
    ...colleaguesRow(() => visit.value, { label, title: `选择${label}`, ids, names }),
    placeholder: '请选择',
  })
  /** The server wants to know of them where they work, too. */
  function pickAssistants() {
    // The picker and the form name the same values differently, memberId being id and deptPath
    // being idPath. The mapping back below must mirror this one, or a department path is lost once
    // the picker has been used.
    const present = visit.value.assistingVisitors.map(
      ({ memberId, realName, deptId, deptPath }) => {
        return { id: memberId, name: realName, deptId, idPath: deptPath }
      },
    )
    openColleagues('选择协助人', present, members => {
      // The answer replaces the whole list, so whoever is missing from members is dropped.
      visit.value.assistingVisitors = members.map(({ id, name, deptId, idPath }) => {
        return { memberId: id, realName: name, deptId, deptPath: idPath }
      })
    })
  }

  // The name counts: it is the key given to offer and is repeated as the FunName string, so a
  // renaming has to change both.
  const CodeDetails = (choice: DevelopmentStageChoice) => {
    visit.value.stage = choice
  }
  function pickStage() {
    offer({ CodeDetails })
    openWin('VisitReport/TransferStage', {
      ownerObj: { PageName: windowName, FunName: 'CodeDetails', source: 'AddReport' },
      Addcustomtype: visit.value.custTypeStr,
      CodeDetailsobj: visit.value.stage,
    })
  }

  const who: Row[] = [
    { label: '拜访日期', field: 'visitDate', kind: 'date', star: true, placeholder: '请选择' },
    {
      label: '客户名称',
      field: 'customName',
      kind: 'pick',
      star: true,
      placeholder: '请选择',
      editable: () => !isSettled,
      pick: () => openCustomer(choose),
    },
    typed('地址', 'addr', 200),
    typed('被拜访人', 'respondents', 200),
    typed('联系人', 'contact', 200),
    typed('电话', 'tel', 50),
    colleagues('同行人', 'fellowWorkers', 'followNames'),
    {
      label: '协助人',
      kind: 'pick',
      placeholder: '请选择',
      // Assistants A and B are shown as A、B, and an empty list gives an empty text.
      text: ({ assistingVisitors }) => assistingVisitors.map(({ realName }) => realName).join('、'),
      pick: pickAssistants,
    },
    {
      label: '开发阶段',
      kind: 'pick',
      star: true,
      placeholder: '请选择',
      // The comparison is strict, so a developState of '0' as a string would hide the row.
      shown: ({ developState }) => developState === 0,
      text: ({ stage }) => stage.checkedCode?.cvName,
      // The row has no field of its own, so emptiness is told by checkedCode, which is absent
      // again after another customer is chosen.
      empty: ({ stage }) => !stage.checkedCode,
      pick: pickStage,
    },
  ]

  const long = { kind: 'area' } as const
  const what: Row[] = [
    typed('拜访内容', 'visitingContent', 500, {
      ...long,
      placeholder: templates.visitingContent,
      empty: visit => saysNothing('visitingContent', visit),
    }),
    typed('后期跟进', 'followUp', 500, {
      ...long,
      placeholder: templates.followUp,
      empty: visit => saysNothing('followUp', visit),
    }),
    typed('备注', 'summary', 500, {
      ...long,
      placeholder: '点击填写，长度在0到500个字符',
      empty: visit => saysNothing('summary', visit),
    }),
  ]

  const readers: Row[] = [
    { label: '批阅人', kind: 'static', star: true, text: () => reviewer.value },
    colleagues('抄送人', 'cc', 'ccNames'),
  ]

  return [{ rows: who }, { slot: 'suppliers' }, { rows: what }, { rows: readers }]
}
