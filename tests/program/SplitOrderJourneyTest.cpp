// A big order that the market has split is one order to the client, however it is listed and whatever they use.
#include "orders/book/OrderColumns.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "program/BookJourney.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

namespace {

enum Means { Keys, Cells, Dialogs };

class SplitOrderJourney : public BookJourney, public testing::WithParamInterface<std::tuple<bool, Means>> {
 protected:
  SplitOrderJourney() {
    setSetting("HV_KEYSTROKE_ORDERBOOK", "F1,MODIFYINCSPD;F3,MODIFYPRICE;F2,MODIFYDECLOT;Delete,CANCEL;");
    setSetting("HV_OPT_COMBINE_LAREGE_ORDER", isCombined_ ? "Y" : "N");
    setSetting("HV_OPT_CONFIRM_FLAG", means_ == Dialogs ? "YYY" : "NNN");
  }

  // As the market has them: "2,000,000 of 15,000,000 at 0.046, 601".
  testing::AssertionResult has(const QStringList& wanted) {
    const auto parts = [this] {
      return market.run([this](PracticeMarket& m) {
        QStringList texts;
        for (const Order* part : m.orders.partsOf(*m.orders.find(first_)))
          texts << u"%1 of %2 at %3, %4"_s
                       .arg(FormatNumberTrimmed(part->filled), FormatNumberTrimmed(part->quantity),
                            toText(part->price).chopped(1))
                       .arg(int(part->status) + part->pending);
        return texts;
      });
    };
    if (Script::waits([&] { return parts() == wanted; })) return testing::AssertionSuccess();
    return testing::AssertionFailure() << parts().join(u" | "_s).toStdString();
  }

  void confirm() {
    auto* dialog = program->await<COrderModifyGroupDlg>();
    ASSERT_TRUE(dialog);
    program->press(*dialog, u"Confirm"_s);
  }
  void raisePrice() {
    if (means_ == Cells) return clickCell(row_, OrderColumn::PriceUp);
    press(means_ == Keys ? Qt::Key_F1 : Qt::Key_F3);
    if (means_ == Keys) return;
    ASSERT_TRUE(program->await<COrderModifyGroupDlg>());
    press(Qt::Key_Up);
    confirm();
  }
  void cutTo(const char* quantity) {
    press(Qt::Key_F2);
    if (means_ != Dialogs) return;
    ASSERT_TRUE(program->await<COrderModifyGroupDlg>());
    press(Qt::Key_A, Qt::ControlModifier);
    type(quantity);
    confirm();
  }
  void cancel() {
    means_ == Cells ? clickCell(row_, OrderColumn::Cancel) : press(Qt::Key_Delete);
    if (means_ != Dialogs) return;
    ASSERT_TRUE(program->await<COrderModifyGroupDlg>());
    press(Qt::Key_Return);
  }

  const bool isCombined_ = std::get<0>(GetParam());
  const Means means_ = std::get<1>(GetParam());
  QString first_, row_;
};

TEST_P(SplitOrderJourney, IsFilledMovedCutTwiceAndCancelledAsOne) {
  run([&] {
    first_ = market.run(
        [](PracticeMarket& m) { return m.orders.placeInParts(demoOrder(m, 'B', "08088", 16e6, 0.045)).number; });
    const QString second = QString::number(first_.toInt() + 1);
    row_ = isCombined_ ? first_ : second;
    ASSERT_TRUE(lists(isCombined_ ? QStringList{first_} : QStringList{second, first_}));
    ASSERT_TRUE(reads(row_, isCombined_ ? "*** QUEUED 16,000,000 at 0.045" : "QUEUED 1,000,000 at 0.045"));
    atMarket(first_, [](OrderDesk& desk, Order& part) { desk.fill(part, 2e6, part.price); });
    ASSERT_TRUE(has({u"2,000,000 of 15,000,000 at 0.045, 601"_s, u"0 of 1,000,000 at 0.045, 301"_s}));

    select({row_});
    raisePrice();
    ASSERT_TRUE(has({u"2,000,000 of 15,000,000 at 0.046, 601"_s, u"0 of 1,000,000 at 0.046, 301"_s}));
    rest();
    cutTo("15995000");
    ASSERT_TRUE(has({u"2,000,000 of 14,995,000 at 0.046, 601"_s, u"0 of 1,000,000 at 0.046, 301"_s}));
    rest();
    cutTo("15990000");
    ASSERT_TRUE(has({u"2,000,000 of 14,990,000 at 0.046, 601"_s, u"0 of 1,000,000 at 0.046, 301"_s}));
    rest();
    cancel();
    ASSERT_TRUE(has({u"2,000,000 of 2,000,000 at 0.046, 801"_s, u"0 of 1,000,000 at 0.046, 402"_s}));
    EXPECT_TRUE(reads(row_, isCombined_ ? "*** FEX 2,000,000 at 0.046" : "CANCELLED 1,000,000 at 0.046"));
    EXPECT_EQ(program->alerts.take(), QStringList());
  });
}

INSTANTIATE_TEST_SUITE_P(CombinedOrNot, SplitOrderJourney,
                         testing::Combine(testing::Bool(), testing::Values(Keys, Cells, Dialogs)));

}  // namespace
