// The kinds of windows that can stand on the desktop, named after the classes of their views. Where one class serves
// two kinds, the name says which.
#pragma once

enum class WindowKind {
  // Order pads, Hong Kong
  OrderInputHKG, OrderInputOCO, OrderInputLongHKG, OrderInputQuickHKG,
  OrderInputS1, OrderInputS2, OrderInputS3, OrderInputS4, OrderInputS5, OrderInputS6,
  OrderSimpleInputHKGBuy, OrderSimpleInputHKGSell, OrderSimpleAutoHKGBuy, OrderSimpleAutoHKGSell,
  OrderInputGreyBuy, OrderInputGreySell, OrderInputGreyS1,
  // Order pads, global
  OrderInputGlobal, OrderInputGlobalS1, OrderSimpleInputGlobalBuy, OrderSimpleInputGlobalSell,
  OrderSimpleAutoGlobalBuy, OrderSimpleAutoGlobalSell, OrderFractionalShareInputGlobalBuy,
  OrderFractionalShareInputGlobalSell, OrderInputOptions, OrderSimpleInputOptionsBuy, OrderSimpleInputOptionsSell,
  OrderInputOCOGlobal,
  // Order books and details
  OrderBookHKG, OrderBookGlobalView, OrderBookAlert, OrderDetailView, OrderDetailGlobalView,
  AIOrdersInput, AIOrdersController, AIOrdersDetailView,
  // Account
  CashSummaryView, CashSummaryGlobalView, InstrumentBalanceView, InstrumentBalanceGlobalView, CashBalanceView,
  CashBalanceGlobalView, AssetAllocationView, CashVoucherView, CashVoucherViewGlobal, AccountInfoView,
  AdditionalServicesView, TxnHistoryView, TxnHistoryGlobalView, OrdersHistoryView, OrdersHistoryGlobalView,
  PLEnquiryView, PLEnquiryViewGlobal, PLDetailView, PLDetailViewGlobal, FeeCalculatorView, FeeCalculatorGlobalView,
  // Quotes and market information
  RealTimeQuoteView, QuoteGlobalView, USQuoteView, USQuoteSubscriptionView, MiniQuoteView,
  OddLotEnquiryView, CorvanMartQuoteView, MultiQuoteView, QuoteSSEView, TriggerPriceInput, TriggerPriceGlobalInput,
  TriggerPriceView, TriggerPriceGlobalView, TopTenView, LocalIndicesView, GlobalIndicesView, NoticeListView,
  AdsListView, HotPickListView,
  // Session, preferences and the program itself
  SSOChangePINView, ChangeLogonIDView, EAccountView, LogonHistoryView, RiskDisclosureView, OptionView, ClockView,
  ReleaseHistoryView,
  Count
};
