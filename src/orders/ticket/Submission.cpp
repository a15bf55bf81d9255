#include "orders/ticket/Submission.h"

#include "core/Format.h"
#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"

namespace {

bool isMainland(const CSymbol& symbol) { return symbol.Exchange == u"SSE" || symbol.Exchange == u"SZSE"; }

QString conditionCode(TriggerCondition condition) { return QString::number(int(condition)); }

QString instruction(const OrderDraft& order) {
  switch (order.sendTime) {
    case SendTime::AtTime:
      return QStringLiteral(R"({"name":"timeorder", "time":"%1"})").arg(order.time.toString(QStringLiteral("HHmmss")));
    case SendTime::Iceberg:
      return QStringLiteral(R"({"name":"iceberg", "totalqty":%1, "eachqty":%2 })")
          .arg(fixedText(order.quantity, 0), fixedText(order.eachQuantity, 0));
    case SendTime::Now:
      break;
  }
  return {};
}

}  // namespace

QString OrderDraft::triggerName() const {
  return target == TriggerTarget::Index ? index : target == TriggerTarget::OtherSymbol ? triggerSymbolText : QString();
}

OrderTrader OrderTrader::current(const TraderSkill& skill) {
  CMainStorage& model = *CMainStorage::instance();
  const OptionValues& options = model.options.current();
  OrderTrader trader;
  trader.skill = skill;
  trader.correctsLots = options.autoCorrectLotSize;
  trader.confirms = options.confirmPlace;
  if (const CAccount* account = model.accounts.GetAccount(ModelHost::current().GetUserID())) {
    trader.mayTradeBelowTable = account->IsBusinessNatureFlag9;
    trader.sharesAccount = account->AccountNature == u"2" || account->AccountNature == u"3";
  }
  return trader;
}

std::optional<OrderRequestRecord> Submission::run() {
  for (const SubmitRules::Check check : rules_.checks)
    if (!check(*this)) return {};
  if (!order.account) {
    qWarning("An order was not sent: there is no account to trade with");
    return {};
  }
  if (trader.confirms && !dialogs.confirm(order)) return {};
  return record(trader.confirms);
}

bool Submission::refuse(int textId, PadField field, PadDialogs::Mark mark, std::optional<PadField> reset) {
  using enum SubmitRules::FastTrader;
  const bool spared = trader.skill.fastActions && (rules_.fast != SparedOddLots || textId == kOddLotNotSupported);
  if (!spared)
    dialogs.alert(textId);
  else if (reset && rules_.fast == LosesPrice)
    dialogs.setNumber(*reset, 0);
  dialogs.focus(field, mark);
  return false;
}

OrderRequestRecord Submission::record(bool confirmed) const {
  OrderRequestRecord record;
  record.AccountID = order.account->AccountID;
  record.AccountType = order.account->AccountType;
  record.Exchange = order.symbol->Exchange;
  record.Symbol = order.symbol->Symbol;
  record.side = order.side;
  record.quantity = order.quantity;
  record.price = order.price;
  // Hong Kong calls its enhanced limit order by another code than the pads do.
  record.OrderType = order.orderType == u"EL" && !isMainland(*order.symbol) ? QStringLiteral("LL") : order.orderType;
  record.ConfirmBox = confirmed ? QStringLiteral("1") : QStringLiteral("0");
  record.held = order.held;
  record.TimeInForce = order.timeInForce;
  record.expiry = order.expiry;
  record.TriggerCondition = conditionCode(order.condition);
  record.TriggerSymbol = order.triggerName();
  record.triggerPrice = order.triggerLevel();
  if (order.condition != TriggerCondition::None)
    record.TriggerPxSession = order.triggersInAuction ? QStringLiteral("1") : QStringLiteral("2");
  record.checkOnTriggered = order.checkOnTriggered;
  record.allOrNothing = order.allOrNothing;
  record.Skill = trader.skill.letter();
  record.InstructionPre = instruction(order);
  record.oddLotConfirmed = oddLotConfirmed;
  if (order.ocoCondition != TriggerCondition::None) {
    record.oneCancelsOther = true;
    record.ocoPrice = order.ocoPrice;
    record.ocoTriggerPrice = order.ocoTriggerPrice;
    record.OCOTrigCondition = conditionCode(order.ocoCondition);
    record.OCOTrigSession = QStringLiteral("2");
    record.SpecialHandleCode = QStringLiteral("21");
  }
  return record;
}
