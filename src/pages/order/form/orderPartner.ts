// The customer or supplier of an order, where the goods go, and whose order it is: one follows from the other.
import type { Ref } from 'vue'
import { received } from '@/core/handOff'
import { usePage } from '@/core/page'
import { callAjaxService, path, succeeded } from '@/core/request'
import { useFormPickers } from '@/parts/form/formPickers'
import { isDefault, writtenAddress, type DeliveryAddressRecord } from '@/records/address'
import { kinds } from '@/records/kinds'
import { isSale, orderKind } from '@/records/order'
import { takePartner, type OrderHead } from './orderHead'

export function useOrderPartner(head: Ref<OrderHead>, isSettled: boolean) {
  const { noticeMsg, offer, openWin, windowName } = usePage()
  const { channelPick } = useFormPickers()
  const sale = isSale(head.value)
  const { partner, address: addressWord } = orderKind(head.value)

  /** Suppliers hand over at their usual address, unless another one is chosen. */
  async function findAddress() {
    const { partnerId: resourceId } = head.value
    const reply = await callAjaxService<DeliveryAddressRecord[] | null>(
      'POST',
      path`deliveryaddr/list/J/${resourceId}/1/0`,
      { resourceType: 'J', resourceId, pageNum: '1', pageSize: '0' },
    )
    if (!reply || !succeeded(reply)) return
    const usual = reply.data?.find(isDefault)
    const isOpen = head.value.partnerId === resourceId && !head.value.address
    if (usual && isOpen) head.value.address = writtenAddress(usual)
  }

  const ownersPartners = () => ({
    orderByOwnerId: head.value.ownerId,
    orderByOwnerName: head.value.ownerName,
  })
  const pickCustomer = () =>
    channelPick(
      'Order/CustomerSearch',
      'checkCustomerName',
      name => takePartner(head.value, received('AddOrderCustomerID'), name),
      ownersPartners,
    )
  const pickSupplier = () =>
    channelPick(
      'Order/SupplierSearch',
      'checkSupplierName',
      name => {
        takePartner(head.value, received('AddOrderSupplierID'), name)
        if (name) void findAddress()
      },
      () => ({ ...ownersPartners(), openSupplierPage: 'my' }),
    )

  /** The list of addresses tells the usual one where the order has none yet, and then the one that is tapped. */
  const FunName = sale ? 'setAddress' : 'setAddressBy'
  let listedFor: number | string = ''
  offer({
    [FunName](answer?: DeliveryAddressRecord | null) {
      // A list that was opened from another order may still answer.
      if (listedFor !== head.value.partnerId) return
      head.value.address = answer ? writtenAddress(answer) : ''
    },
  })
  function pickAddress() {
    const { partnerId: resourceId, address: chosen } = head.value
    if (!resourceId) return noticeMsg.ShowPromptMsg(`请先选择${partner}！`)
    listedFor = resourceId
    const resourceType = kinds[sale ? 'Customer' : 'Supplier'].code
    const title = `${addressWord}选择`
    openWin('Address/AddressList', {
      AddAddressObj: { title, PageName: windowName, FunName, resourceType, resourceId, chosen },
    })
  }

  /** Every owner has other customers and suppliers. */
  const pickOwner = channelPick('Order/OwnerSearch', 'checkOwnerObj', ownerName => {
    const ownerId = received('orderByOwnerId')
    const isSame = String(ownerId) === String(head.value.ownerId)
    Object.assign(head.value, {
      ownerName,
      ownerId,
      deptId: received('orderByDeptId'),
      deptName: received('orderByDeptName'),
    })
    if (isSame) return
    if (!isSettled) takePartner(head.value, '', '')
    else if (!sale) head.value.address = ''
  })

  return { pickPartner: sale ? pickCustomer() : pickSupplier(), pickAddress, pickOwner }
}
