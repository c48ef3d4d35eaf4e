// The stages of an opportunity, as they are moved through.
import { computed, ref, type Ref } from 'vue'
import { usePage } from '@/core/page'
import type { ChanceStage, ServiceType } from '@/records/chance'

export interface Step {
  id: number
  name: string
  rate: number
  done: boolean
}
export interface SalesStage {
  id: number
  name: string
  /** The chance of winning; the server knows some stages that have none. */
  rate?: number
  /** That of the opportunity itself, which the steps decide; only its present stage has it. */
  ownRate?: number
  steps: Step[]
  state: 'done' | 'current' | 'ahead'
  /** Its steps are settled. */
  isPast: boolean
}

/** The stages that the server knows, seen from the one that the opportunity is in. The last of them is none to choose. */
export function readStages(stages: ChanceStage[], now: Partial<ChanceStage>, type: ServiceType) {
  const current = Number(now.code ?? 0)
  return stages.slice(0, -1).map((stage, i): SalesStage => {
    const id = Number(stage.code)
    const isPast = id < current
    const { subChanceStages } = id === current && type.rates ? now : stage
    const steps = (subChanceStages ?? []).map(({ code, name, rate, stageStatus }) => {
      return { id: Number(code), name, rate, done: isPast || Number(stageStatus) === 1 }
    })
    const isThrough = type.rates ? steps.every(({ done }) => done) : id === type.lastStage
    const reached = isPast || isThrough ? 'done' : 'current'
    return {
      id,
      name: stage.name,
      rate: type.rates ? type.rates[i] : (stage.rate ?? undefined),
      ownRate: id === current ? now.rate : undefined,
      steps,
      state: id > current ? 'ahead' : reached,
      isPast,
    }
  })
}

/** The stage that is chosen, and what is ticked on the way to it. */
export function useStageChoice(stages: Ref<SalesStage[] | undefined>, current: () => number) {
  const { touch } = usePage()
  const newId = ref<number>()
  const chosenId = computed(() => newId.value ?? current())

  /** At a stage all steps of the earlier ones are done. */
  const isDone = (stage: SalesStage, step: Step) => step.done || stage.id < chosenId.value

  return {
    chosen: computed(() => stages.value?.find(({ id }) => id === chosenId.value)),
    isDone,
    choose({ id }: SalesStage) {
      if (id !== chosenId.value) touch()
      newId.value = id
    },
    /** The choice starts again from the present stage. */
    startAgain() {
      newId.value = undefined
    },
    toggle(stage: SalesStage, toggled: Step) {
      touch()
      const done = stage.steps.map(step => isDone(stage, step) !== (step === toggled))
      stage.steps.forEach((step, i) => {
        step.done = done[i]
      })
      newId.value = stage.id
      const later = stages.value!.filter(({ id }) => id > stage.id)
      for (const step of later.flatMap(({ steps }) => steps)) step.done = false
    },
  }
}
