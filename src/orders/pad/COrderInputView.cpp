#include "orders/pad/COrderInputView.h"

#include "core/Deployment.h"
#include "model/options/CurrentOptions.h"
#include "orders/ticket/Submission.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/WebPages.h"

OrderCreator::Terms COrderInputView::creationTerms() {
  const CHalvexClientApp& app = theApp();
  const OrderTrader who = OrderTrader::current(trader());
  return {.skill = who.skill,
          .mayTradeBelowTable = who.mayTradeBelowTable,
          .doublesAllowed = currentOptions().dblClickDblOrder,
          .preCreditCheckOff = app.m_bNoPreCreditCheck};
}

TraderSkill COrderInputView::trader() { return {theApp().m_nUserLevel, theApp().m_bFastActionGuard}; }

void COrderInputView::ShowOrderEntryHelp() const {
  openPage(Deployment::current().page(QStringLiteral("orderHelp"), theApp().GetLanguage()));
}

std::optional<QString> COrderInputView::CreateOrder(const OrderRequestRecord& order) {
  return creator_.create(order, OrderCreator::Form::Plain, creationTerms());
}
std::optional<QString> COrderInputView::CreateAutoAlgoOrder(const OrderRequestRecord& order) {
  return creator_.create(order, OrderCreator::Form::AutoAlgo, creationTerms());
}
std::optional<QString> COrderInputView::CreateOptionsOrder(const OrderRequestRecord& order) {
  return creator_.create(order, OrderCreator::Form::Options, creationTerms());
}
std::optional<QString> COrderInputView::CreateOCOOrder(const OrderRequestRecord& order) {
  return creator_.create(order, OrderCreator::Form::Oco, creationTerms());
}
std::optional<QString> COrderInputView::CreateFractionalOrder(const OrderRequestRecord& order) {
  return creator_.create(order, OrderCreator::Form::Fractional, creationTerms());
}

QStringList COrderInputView::GetLayoutFields() const {
  QStringList fields;
  const auto add = [&fields](bool set) { fields << (set ? QStringLiteral("Y") : QStringLiteral("N")); };
  add(IsTargetPad(BuySide));
  add(IsTargetPad(SellSide));
  for (const bool keep : keeps) add(keep);
  return fields;
}

void COrderInputView::RestoreLayoutFields(const QStringList& fields) {
  const auto isSet = [&fields](int i) { return fields.value(i) == u"Y"; };
  if (isSet(0)) SetTargetPad(BuySide);
  if (isSet(1)) SetTargetPad(SellSide);
  for (int i = 0; i < KeepCount; ++i) keeps[size_t(i)] |= isSet(i + 2);
}
