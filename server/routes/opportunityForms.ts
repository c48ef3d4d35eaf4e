// How sales opportunities are entered, copied and changed.
import { serviceTypes } from '../../src/records/chance.ts'
import { need, recordSeenBy, recordSharedBy } from '../business/access.ts'
import { linkTo, tell } from '../business/activities.ts'
import { chanceDetail, chanceToChange, touch } from '../business/opportunities.ts'
import { changeHead, itemsOf } from '../business/opportunityItems.ts'
import { sentOpportunity, type SentOpportunity } from '../business/sentOpportunity.ts'
import { find, ok, refuseForm, type Routes } from '../http.ts'
import type { Opportunity, Staff } from '../kept.ts'
import type { World } from '../world.ts'

/** What the forms may set. */
function headOf(world: World, sent: SentOpportunity) {
  const memo = sent.memo ?? ''
  // Other service types have no car, part or weight, so only the memo is returned. Leaving the
  // remaining keys out, rather than setting them empty, lets the create route keep the title it
  // takes from the first product.
  if (Number(sent.serviceTypeCode) !== 1) return { memo }
  const car = find(world.carModels, sent.carId, '请选择车型！')
  if (!sent.machineFactory) refuseForm('请选择主机厂！')
  if (!sent.projectType) refuseForm('请选择项目类别！')
  if (!sent.component?.trim()) refuseForm('请填写零件！')
  // Written as a negated comparison so that NaN is caught too: 'abc' becomes NaN, which is not
  // above 0, and is refused like '0' or a missing weight, while '2.5' passes. A test for <= 0
  // would let NaN through.
  if (!(Number(sent.compWeight) > 0)) refuseForm('零件单车重量必须为数字，且大于0！')
  // The title is put together anew from the model and the part, without a space between them, so
  // changing either on the form renames the opportunity.
  return {
    memo,
    carId: car.id,
    title: car.name + sent.component,
    machineFactory: sent.machineFactory,
    projectType: sent.projectType,
    component: sent.component,
    compWeight: Number(sent.compWeight),
    standard: sent.standard ?? '',
    opponentName: sent.opponentName ?? '',
  }
}

/** Only an administrator chooses the department of an opportunity; it is that of the writer. */
const deptFor = (me: Staff, wanted: unknown) => (me.isAdmin && wanted ? Number(wanted) : me.deptId)

export const opportunityFormRoutes: Routes = (api, world) => {
  api.post('/chance/create', async c => {
    const { me } = c.var
    need(me, 'addOpportunity')
    const sent = await sentOpportunity(c)
    const outside = '您不在该客户的团队中'
    // The customer must be shared with the writer, which is more than being visible; the text
    // explains a refusal.
    const customer = recordSharedBy(world, me, 'Customer', sent.enpId, outside)
    const serviceTypeCode = Number(sent.serviceTypeCode)
    if (!serviceTypes.some(({ code }) => code === serviceTypeCode)) refuseForm('请选择业务类型！')
    const { priceId } = sent
    // Works out the lines before the opportunity exists, so that a refused line leaves nothing
    // half stored. The title below takes items[0], so at least one line has to come back.
    const items = itemsOf(world, me, sent.chanceitems, { serviceTypeCode, priceId })
    const now = Date.now()
    // The order of the keys counts. The title of the first product is only a default, which headOf
    // replaces for service type 1, while the keys after headOf cannot be overridden by what it
    // returns. A priceId that is missing, 0 or not a number is stored as undefined.
    const chance: Opportunity = {
      title: items[0].productName,
      ...headOf(world, sent),
      id: world.newId(),
      customerId: customer.id,
      serviceTypeCode,
      priceId: Number(priceId) || undefined,
      ownerId: me.id,
      ownerName: me.name,
      deptId: deptFor(me, sent.deptId),
      closeFlag: 0,
      lockStatus: 0,
      stageCode: 1,
      doneSteps: [],
      items,
      creator: me.id,
      updater: me.id,
      createTime: now,
      updateTime: now,
      stageUpdTime: now,
    }
    // Put in front, so that the newest opportunity leads the lists, which keep this order.
    world.opportunities.unshift(chance)
    tell(world, me, 'Chance', chance.id, '新建了销售机会')
    const link = linkTo('Chance', chance.id, chance.title)
    // Reported a second time under the customer, with a link, because the first entry belongs to
    // the opportunity alone.
    tell(world, me, 'Customer', customer.id, `新建了销售机会 ${link}`)
    return ok(c, chance.id, '创建成功')
  })

  api.get('/chance/copy/:id', c => {
    const { me } = c.var
    const chance = recordSeenBy(world, me, 'Chance', c.req.param('id'))
    // An administrator keeps the department of the original; anybody else gets their own.
    const deptId = deptFor(me, chance.deptId)
    // Nothing is stored here. The new object carries the owner and department of the asker, so the
    // original stays as it is.
    const copy = { ...chance, ownerId: me.id, ownerName: me.name, deptId }
    // The id is overridden after the spread, and JSON leaves undefined fields out, so the app
    // receives a filled form that does not point at the original.
    return ok(c, { ...chanceDetail(world, copy), id: undefined, chanceitems: chance.items })
  })

  api.on('POST', ['/chance/updateCarChance', '/chance/updateCarMaterial'], async c => {
    const { me } = c.var
    const sent = await sentOpportunity(c)
    const chance = chanceToChange(world, me, sent.id)
    const { serviceTypeCode } = chance
    // The stored service type replaces whatever was sent. It decides which fields headOf demands,
    // so a form cannot escape the checks for cars by naming another type.
    changeHead(world, chance, headOf(world, { ...sent, serviceTypeCode }))
    // An administrator who sends no department leaves the present one in place.
    if (me.isAdmin && sent.deptId) chance.deptId = Number(sent.deptId)
    touch(chance, me)
    tell(world, me, 'Chance', chance.id, '修改了销售机会')
    return ok(c, null, '修改成功')
  })
}
