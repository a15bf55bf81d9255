// An option from its four lists to the holdings.
#include <QMenu>

#include "orders/confirm/COrderConfirm.h"
#include "program/Journey.h"
#include "shell/views/CChildFrame.h"
#include "support/BrowserWatch.h"
#include "support/FormUser.h"
#include "support/PadControls.h"

using namespace Qt::StringLiterals;

namespace {

class OptionsJourney : public JourneyFixture {
 protected:
  // Takes an item of the list that drops down, and goes on.
  static void takeFrom(Program& program, const QComboBox& list, int steps) {
    if (!Script::waits([&] { return list.view()->isVisible(); })) throw Script::Stop{"The list does not drop down"};
    for (int i = 0; i < steps; ++i) program.press(Qt::Key_Down);
    program.press(Qt::Key_Return);
  }
  void buyAPut(const QString& user, const QString& pin) {
    registerFor(user);
    Program program;
    program.run([&] {
      program.logOn(pin);
      program.acceptRisks();
      if (program.app().GetZone().isHongKong()) program.app().mainFrame().SwitchZone();
      program.choose(opening(WindowKind::OrderInputOptions));
      CChildFrame* frame = nullptr;
      ASSERT_TRUE(Script::waits([&] { return frame = program.app().m_windows.find(WindowKind::OrderInputOptions); }));
      const PadControls pad(dynamic_cast<COrderTicketView&>(*frame->GetActiveView()));
      pad.field(PadField::Symbol).setFocus();
      program.press(Qt::Key_A);
      takeFrom(program, pad.field(PadField::Symbol), 1);
      takeFrom(program, pad.field(PadField::Maturity), 2);
      takeFrom(program, pad.field(PadField::PutOrCall), 2);
      takeFrom(program, pad.field(PadField::Strike), 4);
      takeFrom(program, pad.field(PadField::Side), 1);
      ASSERT_TRUE(Script::waits([&] { return pad.view.symbol(); }));
      const CSymbol& contract = *pad.view.symbol();
      EXPECT_EQ(contract.PutOrCall + contract.ISIN, u"PACRN");
      EXPECT_EQ(contract.StrikePrice, pad.field(PadField::Strike).currentText().toDouble());

      pad.button("Q").click();
      auto* sites = pad.button("Q").findChild<QMenu*>();
      sites->actions().last()->trigger();
      sites->close();
      EXPECT_EQ(browser.take().join(u' ').section(u"/page/"_s, -1).toStdString(), "optionChain2?s=ACRN");

      pad.price().SetValue(market.run(
          [&](PracticeMarket& m) { return toDouble(m.instruments.find(u"USEX"_s, contract.Symbol)->quote.ask); }));
      Script::act(&pad.view, [&] { pad.view.SubmitOrder(BuySide); });
      auto* confirmation = program.await<COrderConfirmGlobal>();
      EXPECT_TRUE(FormUser(*confirmation).rows(2).contains(u"Symbol|"_s + contract.Symbol));
      program.press(*confirmation, u"Confirm"_s);
      const CAccountType& account = *Zone::Global.tradingAccount();
      EXPECT_TRUE(Script::waits([&] {
        const CInstrumentBalance* holding = program.app().m_mainStorage.balances.GetInstrumentBalance(
            account.AccountID, account.AccountType, u"USEX"_s, contract.Symbol);
        return holding && holding->Ledger == 100;
      }));
    });
  }

  BrowserWatch browser;
};

TEST_F(OptionsJourney, AClientOfBothZonesBuysAPut) { buyAPut(u"DEMO"_s, u"888888"_s); }
TEST_F(OptionsJourney, AClientOfTheGlobalZoneBuysAPut) { buyAPut(u"GLOBAL"_s, u"777777"_s); }

}  // namespace
