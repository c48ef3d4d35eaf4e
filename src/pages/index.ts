// The map of the app: each screen by the address that windows, tiles and notices name it by.
import HomeTab from './shell/HomeTab.vue'
import SignIn from './shell/SignIn.vue'

/**
 * Without a type annotation, `typeof pages` keeps each key; a `Record<string, ...>` would widen
 * them to any string. A value is a component, a function that imports one, or null, so code that
 * reads an entry has to tell three cases apart: `Home` gives a component at once, `Settings` a
 * function, and 'Order/OrderList' null.
 */
const pages = {
  // These two come with the app itself, or every start would wait for them.
  CRMLogin: SignIn,
  Home: HomeTab,

  // The import runs when the function is called and gives a promise of the module, whose default
  // export is the component. A loaded module is kept, so later calls don't fetch it again. Without
  // the arrow, the import would start as soon as this table is evaluated.
  WidgetUpdate: () => import('./shell/AppUpdate.vue'),
  // Key and file name are independent: `NewsIndex` opens MessagesTab. A file can be renamed by
  // changing its path here, whereas a changed key breaks whoever names the screen by it.
  NewsIndex: () => import('./shell/MessagesTab.vue'),
  // The path has to stay a literal: from it a bundler finds the file and can split it off as a
  // chunk of its own. A path put together from variables would hide the exact file.
  CRMIndex: () => import('./shell/CrmTab.vue'),
  OfficeHome: () => import('./shell/OfficeTab.vue'),
  // TypeScript refuses a second entry with the same key in one object literal. Two keys may share
  // a file, though, as 'Search/Duplicate' and 'Search/Search' do.
  MyIndex: () => import('./shell/ProfileTab.vue'),
  // The slash in other keys, such as 'Team/TeamMembers', is part of the text and makes no nested
  // table; it is why they need quotes and this one doesn't.
  PersonalInformation: () => import('./shell/MemberInformation.vue'),
  Settings: () => import('./shell/Settings.vue'),
  CommonUnopen: () => import('./shell/ComingSoon.vue'),

  'Approve/ApproveList': () => import('./messages/ApprovalList.vue'),
  'News/ClassificationAgent': () => import('./messages/PendingCategories.vue'),
  'News/ClassificationNotifications': () => import('./messages/NoticeCategories.vue'),
  'News/FollowedCustomerList': () => import('./messages/ReminderCustomers.vue'),
  'News/FollowedUpList': () => import('./messages/ReminderList.vue'),
  'News/backlogList': () => import('./messages/PendingList.vue'),
  'News/informList': () => import('./messages/NoticeList.vue'),

  ChooseDepartment: () => import('./pickers/ChooseDepartment.vue'),
  ChooseSubDept: () => import('./pickers/ChooseFromDepartments.vue'),
  // This path and that of `MutiChooseWorkmate` differ by one letter, the plural s. Both files
  // exist, so a mix-up would still compile and open the wrong picker.
  ChooseWorkmate: () => import('./pickers/ChooseColleague.vue'),
  CommonChoose: () => import('./pickers/ChooseEntry.vue'),
  CommonSearch: () => import('./pickers/SearchToPick.vue'),
  // Keys are matched letter for letter, so this one has to be used as it is spelt here:
  // 'MultiChooseWorkmate' would find no entry.
  MutiChooseWorkmate: () => import('./pickers/ChooseColleagues.vue'),
  // Loaded from the pickers folder, while 'Team/TeamMembers' comes from the team folder: the name
  // of a key doesn't tell where its file lies.
  TeamChooseWorkmate: () => import('./pickers/ChooseTeamMembers.vue'),
  'CommonPage/CodeChoose': () => import('./pickers/ChooseCode.vue'),
  'Search/Duplicate': () => import('./pickers/SearchRecords.vue'),
  'Search/Search': () => import('./pickers/SearchRecords.vue'),
  'Team/TeamMembers': () => import('./team/TeamMembers.vue'),

  'SalesOpportunity/AddActivityRecord': () => import('./activity/AddActivity.vue'),
  'SalesOpportunity/SignIn': () => import('./place/ChoosePlace.vue'),
  'SalesOpportunity/SignInDetails': () => import('./place/PlaceMap.vue'),

  'Address/Addaddress': () => import('./address/AddAddress.vue'),
  'Address/AddressList': () => import('./address/AddressList.vue'),
  'Address/EditAddress': () => import('./address/EditAddress.vue'),
  'Contact/AddContact': () => import('./contact/AddContact.vue'),
  'Contact/Contact': () => import('./contact/ContactList.vue'),
  'Contact/EidtContact': () => import('./contact/EditContact.vue'),
  'Demands/AddDemand': () => import('./demand/AddDemand.vue'),
  'Demands/Demands': () => import('./demand/DemandList.vue'),

  'Customer/AddAddress': () => import('./address/EnterAddress.vue'),
  'Customer/AddContact': () => import('./partner/NewPartnerContact.vue'),
  'Customer/AddCustomer': () => import('./customer/AddCustomer.vue'),
  'Customer/AddDemand': () => import('./customer/NewCustomerDemands.vue'),
  'Customer/CustomerDetail': () => import('./customer/CustomerDetail.vue'),
  'Customer/CustomerList': () => import('./customer/CustomerList.vue'),
  'Customer/Dictionary': () => import('./pickers/ChooseDictionaryEntry.vue'),
  'Customer/EditCustomer': () => import('./customer/EditCustomer.vue'),
  'Customer/Qualification': () => import('./partner/Qualification.vue'),
  'Customer/Upload': () => import('./partner/NewPartnerPictures.vue'),
  'Customer/approverChoose': () => import('./partner/PartnerApprover.vue'),

  'ConsumerPool/ClientPoolDetail': () => import('./pool/PoolCustomerDetail.vue'),
  'ConsumerPool/ClientPoolList': () => import('./pool/CustomerPool.vue'),
  'ConsumerPool/ConsumerPoolList': () => import('./pool/SinglePool.vue'),
  'ConsumerPool/PoolList': () => import('./pool/PoolChoice.vue'),

  'Supplier/AddContact': () => import('./partner/NewPartnerContact.vue'),
  'Supplier/AddSupplier': () => import('./supplier/AddSupplier.vue'),
  'Supplier/EditSupplier': () => import('./supplier/EditSupplier.vue'),
  'Supplier/SupplierDetail': () => import('./supplier/SupplierDetail.vue'),
  'Supplier/SupplierList': () => import('./supplier/SupplierList.vue'),
  'Supplier/Upload': () => import('./partner/NewPartnerPictures.vue'),
  'Supplier/approverChoose': () => import('./partner/PartnerApprover.vue'),

  'ActivityRecord/ActivityRecord': () => import('./activity/ActivityList.vue'),
  'ActivityRecord/ActivityRecordDetail': () => import('./activity/ActivityDetail.vue'),
  'ActivityRecord/VisitingRecord': () => import('./activity/CountedActivities.vue'),

  'Document/FileDetail': () => import('./document/FileDetail.vue'),
  'Document/ProductFileList': () => import('./document/DocumentList.vue'),

  'PriceList/PriceListDetail': () => import('./priceList/PriceListDetail.vue'),
  'PriceList/PriceListQuery': () => import('./priceList/PriceLists.vue'),
  'PriceList/SearchPriceList': () => import('./priceList/SearchPriceLists.vue'),
  'Product/AddProduct': () => import('./product/AddProduct.vue'),
  'Product/ApproverChoose': () => import('./product/ProductApprover.vue'),
  'Product/DangerousGoodsType': () => import('./product/ChooseDangerClass.vue'),
  'Product/ProductClass': () => import('./product/ChooseProductClass.vue'),
  'Product/ProductDetail': () => import('./product/ProductDetail.vue'),
  'Product/ProductManagement': () => import('./product/ProductList.vue'),
  'Product/ProductModify': () => import('./product/EditProduct.vue'),
  'Product/SupplierSearch': () => import('./product/ChooseProductSupplier.vue'),
  'Product/Upload': () => import('./product/NewProductPictures.vue'),

  'CarModel/CarModel': () => import('./carModel/CarModelList.vue'),
  'CarModel/CarModelDetail': () => import('./carModel/CarModelDetail.vue'),

  'SalesOpportunity/AddBusiness': () => import('./opportunity/entry/AddLines.vue'),
  'SalesOpportunity/AddSalesOpportunity': () => import('./opportunity/entry/AddOpportunity.vue'),
  'SalesOpportunity/BusinessDetail': () => import('./opportunity/entry/OpportunityLine.vue'),
  'SalesOpportunity/BusinessList': () => import('./opportunity/entry/OpportunityLines.vue'),
  'SalesOpportunity/ChooseCarModel': () => import('./opportunity/entry/ChooseCarModel.vue'),
  'SalesOpportunity/ChoosePriceList': () => import('./opportunity/entry/ChoosePriceList.vue'),
  'SalesOpportunity/ChooseProduct': () => import('./opportunity/entry/ChooseProducts.vue'),
  'SalesOpportunity/CopyChance': () => import('./opportunity/entry/CopyOpportunity.vue'),
  'SalesOpportunity/EditSalesOpportunity': () => import('./opportunity/entry/EditOpportunity.vue'),
  'SalesOpportunity/OrderDetail': () => import('./opportunity/entry/PriceLines.vue'),
  'SalesOpportunity/OutputOrder': () => import('./opportunity/LoseOpportunity.vue'),
  'SalesOpportunity/Reject': () => import('./opportunity/RefuseTrialMold.vue'),
  'SalesOpportunity/SalesOpportunity': () => import('./opportunity/OpportunityList.vue'),
  'SalesOpportunity/SalesOpportunityDetail': () => import('./opportunity/OpportunityDetail.vue'),
  'SalesOpportunity/SearchProduct': () => import('./opportunity/entry/SearchProducts.vue'),
  'SalesOpportunity/TransferStage': () => import('./opportunity/ChangeStage.vue'),
  'SalesOpportunity/TrialMoldDetail': () => import('./opportunity/TrialMoldDetail.vue'),
  'SalesOpportunity/TrialMoldList': () => import('./opportunity/TrialMoldList.vue'),

  // Still to come: these open as coming features.
  'Evection/EvectionDetail': null,
  'Evection/EvectionList': null,
  'Instrument/Instrumentlist': null,
  'Leave/LeaveDetail': null,
  'Leave/LeaveList': null,
  'Order/AddOrder': null,
  'Order/AddOrderInvalid': null,
  'Order/AddOrderModify': null,
  'Order/AddPurchaseOrder': null,
  'Order/BudgetSheetList': null,
  'Order/EditOrder': null,
  'Order/EditOrderAdopt': null,
  'Order/OrderDetail': null,
  'Order/OrderDetailByCar': null,
  'Order/OrderDetailByMold': null,
  'Order/OrderList': null,
  'Schedule/AddSchedule': null,
  'Schedule/Schedule': null,
  'Schedule/ScheduleDetails': null,
  'Schedule/ScheduleSearch': null,
  'VisitReport/VisitReport': null,
  'VisitReport/VisitReportDetail': null,
  'WorkReport/WorkReport': null,
  'WorkReport/WorkReportDetail': null,
}

/**
 * One object serves as the table at run time and, through `typeof` below, as the source of its
 * type, so a new entry needs no second edit.
 */
export default pages

/**
 * Adds to the windows module's types instead of replacing them, which works because this file has
 * imports and exports of its own. The block leaves nothing in the running program.
 */
declare module '@/platform/windows' {
  // Has to stay an interface: declarations of an interface merge, while a type alias of the same
  // name would clash.
  interface Register {
    /**
     * Hands over the keys as literal types, so code typed against `Register` can refuse an unknown
     * address. Null entries count as well: 'Leave/LeaveList' is a known name, though its value
     * holds no screen.
     */
    pages: typeof pages
  }
}
