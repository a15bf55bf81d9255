#include "orders/ticket/Submission.h"

#include "model/ModelHost.h"
#include "model/options/CurrentOptions.h"
#include "model/storages/CMainStorage.h"

OrderTrader OrderTrader::current(const TraderSkill& skill) {
  CMainStorage& model = theModel();
  const OptionValues& options = currentOptions();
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
    dialogs.alert(theModel().AllLoaded ? Text::NoTradingAccount : Text::DataAwaited);
    return {};
  }
  OrderRequestRecord record = rules_.build(order);
  record.Skill = trader.skill.letter();
  record.oddLotConfirmed = oddLotConfirmed;
  record.ConfirmBox = trader.confirms ? QStringLiteral("1") : QStringLiteral("0");
  if (!dialogs.isNew(record)) return {};
  if (trader.confirms && !dialogs.confirm(record, *order.symbol)) return {};
  return record;
}

bool Submission::refuse(int textId, PadField field, std::optional<PadField> reset) {
  using enum SubmitRules::FastTrader;
  const bool spared = trader.skill.fastActions && rules_.fast != Told &&
                      (rules_.fast != SparedOddLots || textId == kOddLotNotSupported);
  qInfo("An order did not pass the checks: text %d", textId);  // which fast traders are not told
  if (!spared)
    dialogs.alert(textId);
  else if (reset && rules_.fast == LosesPrice)
    dialogs.setNumber(*reset, 0);
  dialogs.focus(field);
  return false;
}

bool Submission::wait(int textId) {
  dialogs.alert(textId);
  return false;
}
