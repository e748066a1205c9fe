export type Owner = 'member' | 'clerk' | 'phone'

/**
 * All keys that the app stores, and how long their values stay: `member` until the session ends, `clerk` until a logout
 * or until somebody else logs in, `phone` for good. A star stands for the changing end of a key.
 */
export const owners = {
  // Sessions with the systems behind the app
  token: 'member',
  userInfo: 'member',
  userCenterData: 'member',
  res_val_phone: 'member',
  // True after a link has logged the member in, until the app has told them which account it is
  unnamedAccount: 'member',

  // Forms and pages as they were left
  driverForm: 'member',
  lossForm: 'member',
  feedbackForm: 'member',
  afterSaleForm: 'member',
  reviewForm: 'member',
  rechargeForm: 'member',
  mealForm: 'member',
  pickupForm: 'member',
  refundForm: 'member',
  titleForm: 'member',
  addressForm: 'member',
  parcelForm: 'member',
  giftForm: 'member',
  claimForm: 'member',
  invoiceForm: 'member',
  mallTitleForm: 'member',
  informationForm: 'member',
  accountForm: 'member',
  mallOrder: 'member',
  webPage: 'member',
  chatTexts: 'member',
  chatUnsent: 'member',
  updatePwdSendTime: 'member',

  // What pages hand to each other
  shopcart_goodsdetail: 'member',
  storage_reservation: 'member',
  store_detail_obj: 'member',
  storage_payData: 'member',
  'member-order-detail': 'member',
  addressId: 'member',
  is_need_invoice: 'member',
  chatBaseInfo: 'member',
  mine_card_info: 'member',
  user_driver_infoimg: 'member',
  driverData: 'member',
  activeObj: 'member',
  membercode_pending_tab: 'member',
  mapSliderType: 'member',
  navigationInformation: 'member',
  cache_routeAcquisition: 'member',

  // What has been chosen and searched for
  shopCartInfo: 'member',
  pointsCartInfo: 'member',
  searchHistoryList: 'member',
  searchHistory: 'member',
  searchDetail: 'member',
  his_keyword: 'member',
  order_keyword: 'member',

  store_select_storeID: 'clerk',
  // The id of the last member whose session has ended
  formerMember: 'clerk',

  // Payments and gifts whose outcome nobody knows yet. They outlast a logout: the member must not pay twice after it.
  payments: 'phone',

  // What the next login uses
  phone: 'phone',
  getUserPhoneLoginCode: 'phone',
  loginWechatSendTime: 'phone',
  launch_page: 'phone',
  followedInvitation: 'phone',
  cart_list: 'phone',

  // What the member has agreed to, and what has been asked, sent or shown already
  agreeAppYSUS: 'phone',
  agreedToAlbumPermissions: 'phone',
  homeLocationAsked: 'phone',
  locationAllowed: 'phone',
  'addCommentTime*': 'phone',
  'storeIsCookie*': 'phone',

  // The app itself. `tuqiData` also holds the member, who is removed from it when the session ends.
  clientDataAppid: 'phone',
  'tuqiData*': 'phone',
  systemConfigCache: 'phone',
  shop: 'phone',
  xDiyStyle: 'phone',
  infoDetail: 'phone',
  zqf_login_time: 'phone',
  zqfStatCommonProperty: 'phone',
  zqfStatShowDebug: 'phone',
} satisfies Record<string, Owner> & Record<`${string}*`, 'phone'>

type Named<Entry> = Entry extends `${infer Start}*` ? `${Start}${string}` : Entry

export type StorageKey = Named<keyof typeof owners>
