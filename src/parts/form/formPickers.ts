// The pickers that forms open. Leaving one without a choice changes nothing.
import type { HandOffs } from '@/core/handOff'
import { useHost } from '@/core/host'
import { usePage } from '@/core/page'
import { stack, type Address } from '@/platform/windows'
import type { CarModelRecord } from '@/records/catalog'
import type { CodeDetailEntry, DictEntry } from '@/records/codes'
import type { DeptNode, MemberRecord, NamedColleague } from '@/records/member'
import type { FormRow } from './forms'

interface ColleaguesRow<Model> {
  label: string
  /** The title of the picker. */
  title: string
  /** The fields that keep the ids, joined with ",", and the names. */
  ids: keyof Model & string
  names: keyof Model & string
  /** What stands between the names. */
  separator?: string
}

/** What the search tells of a customer. */
export interface PickedCustomer {
  id: number
  name: string
  developState?: number
  custType?: string
}

export function useFormPickers() {
  const { hear, offer, openWin, windowName } = usePage()
  const { window } = useHost()

  function openColleagues(
    Title: string,
    named: NamedColleague[],
    setColleagues: (members: MemberRecord[]) => void,
  ) {
    offer({ setColleagues })
    const asked = { PageName: windowName, FunName: 'setColleagues', source: 'SubReport', Title }
    openWin('MutiChooseWorkmate', {
      ownerObj: { ...asked, named },
      ccidarry: named.map(({ id }) => String(id)),
    })
  }

  return {
    /** An entry of a dictionary, or of the list that is given. */
    openChoose(
      Title: string,
      Code: string,
      setChooseVal: (entry: DictEntry) => void,
      obj?: DictEntry[],
    ) {
      offer({ setChooseVal })
      openWin('CommonChoose', {
        CommonChooseObj: { Title, Code, obj, PageName: windowName, FunName: 'setChooseVal' },
      })
    },
    /** An entry of a code table. */
    openCodeChoose(
      Title: string,
      Code: string,
      setCodeChooseVal: (entry: CodeDetailEntry) => void,
      nsCode?: string,
    ) {
      offer({ setCodeChooseVal })
      openWin('CommonPage/CodeChoose', {
        CodeChooseObj: { Title, Code, nsCode, PageName: windowName, FunName: 'setCodeChooseVal' },
      })
    },
    openCustomer(SetCustomer: (customer: PickedCustomer) => void) {
      offer({ SetCustomer })
      openWin('CommonSearch', {
        CommonSearchObj: { pageName: windowName, title: 'customer', funName: 'SetCustomer' },
      })
    },
    openCarModel(SetCarModel: (car: CarModelRecord) => void) {
      offer({ SetCarModel })
      openWin('CommonSearch', {
        CommonSearchObj: { pageName: windowName, title: 'searchCar', FunName: 'SetCarModel' },
      })
    },
    /** A department; confirming without a choice keeps the present one. */
    openDept(
      { deptId, deptName }: { deptId: number | string; deptName: string },
      setDept: (dept: DeptNode) => void,
    ) {
      offer({ setDept })
      openWin('ChooseSubDept', {
        ChooseDeptObj: { pageName: windowName, FunName: 'setDept', deptId, deptName },
      })
    },
    /**
     * What opens a picker that tells the name of its choice on a channel and leaves the ids in the store. Other forms may
     * hear it, too: only the one that the picker stands on takes it. The values are what the picker reads.
     */
    channelPick(
      address: Address,
      channel: string,
      take: (name: string) => void,
      values = (): HandOffs => ({}),
    ) {
      hear(channel, name => {
        if (stack.at(-2) === window) take(name)
      })
      return () => openWin(address, values())
    },
    openColleagues,
    /** A row that holds colleagues; those who are in it come ticked. */
    colleaguesRow<Model extends object>(
      model: () => Model,
      { label, title, ids, names, separator = '、' }: ColleaguesRow<Model>,
    ): FormRow<Model> {
      const take = (members: MemberRecord[]) =>
        Object.assign(model(), {
          [ids]: members.map(({ id }) => id).join(','),
          [names]: members.map(({ name }) => name).join(separator),
        })
      const partsOf = (field: keyof Model) =>
        String(model()[field] ?? '')
          .split(/[、,]/)
          .filter(Boolean)
      function named(): NamedColleague[] {
        const present = partsOf(ids)
        const texts = partsOf(names)
        // The server may have lost a name: then nobody knows whose.
        const isComplete = texts.length === present.length
        return present.map((id, i) => ({ id, name: isComplete ? texts[i] : '' }))
      }
      return {
        label,
        field: ids,
        kind: 'pick',
        text: form => form[names] as string,
        pick: () => openColleagues(title, named(), take),
      }
    },
  }
}
