/** The states of an after-sale (a refund, return or exchange): whom it waits for, and how it ends. */
export const afterSaleStates = {
  toAgree: 100,
  toAgreeAgain: 101,
  toReceive: 102,
  toReview: 200,
  toSendBack: 201,
  refused: 202,
  inReview: 203,
  completed: 300,
}
