// A trader at the AI order book: see ListTrader.h.
#include <QLabel>

#include "controls/grid/orders/CGridAIOrdersController.h"
#include "model/requests/Requests.h"
#include "orders/ai/AIOrderColumns.h"
#include "orders/ai/AIOrderCommands.h"
#include "orders/trader/ListTrader.h"
#include "shell/views/FormTexts.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;

namespace {

class AITrader : public ListTrader {
 public:
  explicit AITrader(int seed) : ListTrader(seed) {
    market.onRequest = [this](const XmlNode& request) {
      if (!request.name().startsWith(u"AIORDERS_") || request.name().contains(u"LIST")) return;
      note(u"  -> "_s + request.xml());
      if (request.name() == u"AIORDERS_INSERT") return;
      judge(request, request.attr("AIRefNo"));
    };
  }

 private:
  void insert() {
    const double price = 39 + .05 * dice_.below(40);
    market.market.aiOrders.add({{u"Status"_s, dice_.chance(70) ? u"0"_s : u"1"_s},
                                {u"AccountID"_s, kDemoAccount},
                                {u"AccountType"_s, u"M"_s},
                                {u"Exchange"_s, u"HKG"_s},
                                {u"Symbol"_s, u"00728"_s},
                                {u"BidPx"_s, QString::number(price)},
                                {u"AskPx"_s, QString::number(price + .05)},
                                {u"ConditionControl"_s, u"NYNNN"_s},
                                {u"BidFilledQty"_s, u"3000"_s},
                                {u"ActionExchange"_s, u"HKG"_s},
                                {u"ActionSymbol"_s, u"00941"_s},
                                {u"ActionSide"_s, u"B"_s},
                                {u"ActionPx"_s, u"70.2"_s},
                                {u"ActionQty"_s, u"2000"_s},
                                {u"ActionOrdType"_s, u"EL"_s}});
  }
  void begin() override {
    for (int i = 0; i < 12; ++i) insert();
    const Account* account = market.market.accounts.find(kDemoAccount, u"M"_s);
    app.m_mainStorage.Ask(BuildAIOrderListRequest(account->id, account->type));
    pass(5000);
    market.tellOf({account}, [this] { return std::chrono::milliseconds(line_ / 2 + dice_.below(60)); });
    act([this] {
      frame_ = app.m_windows.openOrRaise(WindowKind::AIOrdersController);
      frame_->setPlace({0, 0, 1270, 500});
    });
    grid_ = frame_->findChild<GridView*>();
    list_ = static_cast<CGridAIOrdersController*>(grid_);
  }
  QString numberOf(int row) const override {
    const AIOrderRecord* order = list_->record(row);
    return order ? order->AIRefNo : QString();
  }
  void somethingHappens() override {
    AIOrders& desk = market.market.aiOrders;
    if (dice_.chance(30)) {
      insert();
      return note(u"    new "_s + desk.all().back().text("AIRefNo"));
    }
    AIOrder* one = desk.find(QString::number(1 + dice_.below(int(desk.all().size()))));
    const QString status = QString::number(dice_.below(5));
    note(u"    %1 becomes %2"_s.arg(one->text("AIRefNo"), status));
    desk.changeStatus(*one, status, {});
  }
  bool isOpen(const Wish& wish) override { return market.market.aiOrders.find(wish.number)->text("Status") < u"3"_s; }

  void actOn(const std::vector<Row>& rows, int from, int to) override {
    const Row& target = rows[size_t(to)];
    const AIOrderRecord seen = *list_->record(target.row);
    const auto commands = aiOrderCommands();
    const AIOrderCommand& command = commands[size_t(dice_.below(int(commands.size())))];
    if (!(seen.*command.isAllowed) || command.caption == Text::ReDoButton) return pass(100);
    AIOrderRecord changed = seen;
    command.change(changed);
    const QString name = XmlNode::parse(command.request(changed)).name();
    const Wish wanted{.number = target.number,
                      .isMet =
                          [name, status = changed.Status](const XmlNode& request) {
                            return request.name() == name &&
                                   (name == u"AIORDERS_UPDATE" || request.attr("Status") == status);
                          },
                      .words = textOf(command.caption)};
    if (command.column && dice_.chance(30)) {
      const auto place = placeOf(target, *command.column);
      if (!place) return;
      pass(50);
      moment(80);
      wish(wanted);
      wishes_.back().mayStay = true;
      return clickAt(*place);
    }
    goTo(rows, from, to, AIOrderColumn::Symbol);
    const bool isAgain = std::exchange(last_[target.number], wanted.words) == wanted.words;
    pass(130);  // the list hears of one command in a fifth of a second
    wish(wanted);
    clickButton(*frame_, textOf(command.caption));
    const AIOrderRecord* now = app.m_mainStorage.orders.GetAIOrder(target.number.toInt());
    const bool isTold = std::ranges::any_of(frame_->findChildren<QLabel*>(), &QWidget::isVisible);
    wishes_.back().mayStay = isTold || isAgain || selected() != target.number || !(now->*command.isAllowed);
  }

  CChildFrame* frame_ = nullptr;
  CGridAIOrdersController* list_ = nullptr;
  std::map<QString, QString> last_;  // command of each order
};

}  // namespace

TEST(AITrader, WhatIsSentIsMeantForTheOrderInSight) { playSeeds<AITrader>(QStringLiteral("1-8")); }
