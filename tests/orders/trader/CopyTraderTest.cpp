// Somebody who copies orders and sells holdings by the buttons in their rows, while the rows move, and presses the key
// for the order at once: see ListTrader.h.
#include "account/Portfolio.h"
#include "account/holdings/CInstrumentBalanceView.h"
#include "account/holdings/HoldingColumns.h"
#include "model/requests/Requests.h"
#include "orders/book/OrderColumns.h"
#include "orders/trader/BookUser.h"
#include "platform/windows/KeyboardPlace.h"
#include "support/MarketOrders.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;

namespace {

class CopyTrader : public BookUser {
 public:
  explicit CopyTrader(int seed) : BookUser(seed), account_(*accountOf(zone_)) {
    providePortfolioWindows(app.m_windows);
    for (const char* name : {"HV_KEYSTROKE_ORDERENTRY", "HV_KEYSTROKE_GLOBAL_ORDERENTRY"})
      setOption(name, u"F5,ORDERBUY;F6,ORDERSELL;"_s);
    market.onRequest = [this](const XmlNode& request) {
      if (request.name() != u"ORDERS_CREATE") return;
      note(u"  -> "_s + request.xml());
      judge(request, request.attr("Symbol"));
    };
  }

 private:
  Account* accountOf(Zone zone) {
    return market.market.accounts.find(kDemoAccount, zone.isGlobal() ? u"MG"_s : u"M"_s);
  }

  void begin() override {
    for (auto& [key, holding] : account_.holdings) hold(holding, dice_.chance(50));
    app.m_mainStorage.balances.RequestInstrumentBalances(account_.id, account_.type);
    BookUser::begin();
    const WindowKind pad = zone_.pick(WindowKind::OrderInputHKG, WindowKind::OrderInputGlobal);
    act([=, this] {
      books_[0]->GetParentFrame()->setPlace({0, 0, 1270, 260});
      CChildFrame* holdings = app.m_windows.openOrRaise(
          zone_.pick(WindowKind::InstrumentBalanceView, WindowKind::InstrumentBalanceGlobalView));
      holdings->setPlace({0, 260, 1270, 260});
      holdings_ = dynamic_cast<CGridInstrumentBalance*>(holdings->findChild<GridView*>());
      app.OpenWindow(pad)->move(0, 520);
    });
  }

  // They have bought or sold it somewhere else.
  void hold(Holding& holding, bool isHeld) {
    holding = {};
    if (isHeld) holding.opening = holding.ledger = 2000 * (1 + dice_.below(9));
  }
  void somethingHappens() override {
    if (dice_.chance(50)) return BookUser::somethingHappens();
    auto one = account_.holdings.begin();
    std::advance(one, dice_.below(int(std::min<size_t>(account_.holdings.size(), 12))));
    hold(one->second, one->second.ledger == 0);
    note(u"    now has %1 of %2"_s.arg(one->second.ledger).arg(one->first.symbol));
    market.market.tellBalances(account_, market.market.instruments.find(one->first.exchange, one->first.symbol));
  }

  bool isAtHoldings() const { return grid_ == holdings_; }
  QString numberOf(int row) const override {
    if (!isAtHoldings()) return BookUser::numberOf(row);
    const CInstrumentBalance* holding = holdings_->record(row);
    return holding ? holding->Symbol : QString();
  }
  bool isOpen(const Wish&) override { return true; }

  // What they read in the row.
  struct Seen {
    QString symbol;
    bool isBuy = false;
    double quantity = 0;
    double price = 0;                // a holding has none
    const COrders* order = nullptr;  // whose price may change in its row
    bool isPrice(double one) const {
      return !order || std::abs(one - price) < 1e-6 || std::abs(one - order->Price) < 1e-6;
    }
  };
  Seen seen(const Row& row) const {
    if (const COrders* order = isAtHoldings() ? nullptr : orders_->record(row.row)) {
      const bool isSplit = !order->ROrderNo.isEmpty();  // into parts that come and go
      return {order->Symbol, order->IsBuy, isSplit ? 0 : order->OrderQty, order->Price, order};
    }
    const CInstrumentBalance& holding = *holdings_->record(row.row);
    return {holding.Symbol, false, zone_.pick(holding.MaxSellLedger, holding.Ledger)};
  }

  void actOn(const std::vector<Row>& rows, int, int to) override {
    if (dice_.chance(30)) {
      note(u"looks at the other list"_s);
      grid_ = isAtHoldings() ? static_cast<GridView*>(orders_) : holdings_;
      return;
    }
    const Row& target = rows[size_t(to)];
    const Seen it = seen(target);
    const auto place = placeOf(target, isAtHoldings() ? kSellColumn : book_->FindColumn(OrderColumn::Copy) - 1);
    if (!place || it.quantity == 0) return;
    moment(300);  // the hand comes from elsewhere
    moment(300);
    clickAt(*place);
    moment(100);
    // The same order at once is taken for a trembling finger, so they wait.
    if (!wishes_.empty() && wishes_.back().number == it.symbol) pass(500);
    wish({.number = it.symbol,
          .isMet =
              [it](const XmlNode& order) {
                return order.attr("BuySell") == (it.isBuy ? u"B"_s : u"S"_s) &&
                       order.attr("Qty").toDouble() == it.quantity && it.isPrice(order.attr("Price").toDouble());
              },
          .words = u"%1 %2 at %3 of"_s.arg(it.isBuy ? u"buy"_s : u"sell"_s).arg(it.quantity).arg(it.price)});
    press(it.isBuy ? Qt::Key_F5 : Qt::Key_F6);
    if (confirms_) return readConfirmation(it);
    if (dice_.chance(30)) press(Qt::Key_Return, u"\r"_s);  // they go on, or have the habit
  }

  static bool isIn(const Seen& it, const QWidget& dialog) {
    const QString text = confirmedLines(dialog).join(u' ').remove(u',');
    const QString price = it.price == 0 ? QString() : QString::number(it.price);
    return text.contains(it.symbol) && text.contains(QString::number(it.quantity)) && text.contains(price);
  }
  void readConfirmation(const Seen& it) {
    for (int wait = 0; wait < 3000 && !platform::frontDialog(); wait += 100) pass(100);
    pass(700 + dice_.below(800));
    if (!confirmation()) return;
    if (!isIn(it, *confirmation())) return putAway();
    const auto* button = qobject_cast<QAbstractButton*>(confirmation()->focusWidget());
    const bool saysNo = button && button->text() == textOf(Text::CancelButton);  // they see that it does not leave
    confirm();
    if (saysNo) excuse();
  }

  Account& account_;
  CGridInstrumentBalance* holdings_ = nullptr;
};

}  // namespace

TEST(CopyTrader, WhatLeavesIsWhatStoodInTheRow) { playSeeds<CopyTrader>(QStringLiteral("1-21")); }
