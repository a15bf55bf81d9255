// What an action on some rows sends when a big order that the server has split is among them: the same, whether its
// parts are listed singly or as one.
#include <QMenu>

#include "controls/edit/CFloatEdit.h"
#include "controls/grid/orders/OrderTraits.h"
#include "model/records/WholeOrder.h"
#include "orders/BookFixture.h"
#include "orders/book/OrderColumns.h"
#include "resources/Text.h"
#include "support/AlertWatch.h"
#include "support/ListReading.h"

using namespace std::chrono_literals;

namespace {

class SplitOrderTest : public BookFixture, public testing::WithParamInterface<bool> {
 protected:
  // Orders 2 and 3 are parts, order 1 is none. All are held.
  void open(const char* rights) {
    setOption("HV_KEYSTROKE_ORDERBOOK",
              "F4,CANCEL;F5,RELEASE;F6,HIDDEN;F7,MODIFYINCSPD;F8,MODIFYDECLOT;F9,CANCELLASTORDER;F10,MODIFYQTY;");
    file("GENERALSETTINGS_LISTSELECTED",
         "<ANSWERS><ROW SettingName='HV_Flags' SettingCategory='SYSTEM' SettingValue='" + QByteArray(rights) +
             "'/></ANSWERS>");
    app.m_mainStorage.orders.SetGroupingEnabled(GetParam());
    for (int i = 1; i <= 3; ++i)
      addOrder(i, 'B', 101,
               i == 1 ? "StatusFlag='NNN0NNNNNNNNNNH'" : "ROrderNo='2' StatusFlag='NNN0NNNNNNNNNNHNNNNNNNNY'");
    for (const char* request : {"ORDERS_REQUEST_CANCEL", "ORDERS_REQUEST_MODIFY", "ORDERS_HELD_TO_NEW_SINGLE",
                                "ORDERS_HELD_TO_NEW_MULTIPLE", "ORDERS_HIDDEN", "ORDERS_HIDDENS"})
      gate.answers[request] = "<ANSWER/>";
    openBook();
  }
  void selectRowsOf(const std::vector<int>& numbers) {
    grid->clearSelection();
    for (const int number : numbers) {
      const COrders& row = GetParam() ? wholeOf(order(number)) : order(number);
      grid->selectionModel()->select(grid->model()->index(grid->rowOf(row), 0),
                                     QItemSelectionModel::Select | QItemSelectionModel::Rows);
    }
  }
  std::string sentBy(Qt::Key key) {
    clock_.advance(11s);  // the exchange has not made the change before
    gate.requests.clear();
    app.mainFrame().activateWindow();  // a message may have been in front of it
    settle();
    press(key);
    const std::string sent = gate.requests.join(u'\n').toStdString();
    settleAll();
    return sent;
  }

  AlertWatch alerts;

 private:
  platform::TestClock clock_;
};

TEST_P(SplitOrderTest, ItIsMeantAsAWhole) {
  open("YLL");
  const struct {
    std::vector<int> rows;
    Qt::Key key;
    const char* sent;
  } cases[] = {
      {{3}, Qt::Key_F4, R"(<ORDERS_REQUEST_CANCEL OrderNo="2" Channel="1" Skill="N" Group="Y" Priority="5" />)"},
      {{1, 3},
       Qt::Key_F4,
       R"(<ORDERS_REQUEST_CANCEL OrderNo="2" Channel="1" Skill="N" Group="Y" Priority="5" />)"
       "\n"
       R"(<ORDERS_REQUEST_CANCEL OrderNo="1" Channel="1" Skill="N" Priority="5" />)"},
      {{2, 3}, Qt::Key_F4, R"(<ORDERS_REQUEST_CANCEL OrderNo="2" Channel="1" Skill="N" Group="Y" Priority="5" />)"},
      {{1}, Qt::Key_F9, R"(<ORDERS_REQUEST_CANCEL OrderNo="2" Channel="1" Skill="N" Group="Y" Priority="5" />)"},
      {{3}, Qt::Key_F5, R"(<ORDERS_HELD_TO_NEW_SINGLE OrderNo="2" CreditReason="" PreCreditCheck="0" Group="Y" />)"},
      {{1, 3}, Qt::Key_F5, R"(<ORDERS_HELD_TO_NEW_MULTIPLE OrderNoList="2,3,1," />)"},
      {{3}, Qt::Key_F6, R"(<ORDERS_HIDDEN OrderNo="2" Type="3" Hidden="Y" Group="Y" />)"},
      {{1, 3}, Qt::Key_F6, R"(<ORDERS_HIDDENS Type="3" Hidden="Y" OrderNoList="2,3,1," />)"},
      {{3},
       Qt::Key_F7,
       R"(<ORDERS_REQUEST_MODIFY OrderNo="2" Qty="4000" Price="41.3000" Channel="1" PreRiskCheck="0" RiskReason="" )"
       R"(Skill="N" Group="Y" Priority="5" />)"},
      {{3},
       Qt::Key_F8,
       R"(<ORDERS_REQUEST_MODIFY OrderNo="2" Qty="1500" Price="41.2500" Channel="1" PreRiskCheck="0" RiskReason="" )"
       R"(Skill="N" Priority="5" />)"},
  };
  for (const auto& c : cases) {
    selectRowsOf(c.rows);
    EXPECT_EQ(sentBy(c.key), c.sent);
  }
}

TEST_P(SplitOrderTest, TheKeyForTheQuantityAsksForThatOfTheWhole) {
  open("YLL");
  selectRowsOf({3});
  inNextDialog([&](QWidget& dialog) {
    auto& quantity = *dialog.findChild<CFloatEdit*>();
    EXPECT_EQ(quantity.value(), 4000);
    quantity.SetValue(3500);
    controlNamed(dialog, "Confirm").click();
    settleAll();
    if (dialog.isVisible()) dialog.close();
  });
  sentBy(Qt::Key_F10);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"),
            R"(<ORDERS_REQUEST_MODIFY OrderNo="2" Qty="1500" Price="41.2500" Channel="1" PreRiskCheck="0" )"
            R"(RiskReason="" Skill="N" Priority="5" />)");
}

enum MenuEntry { Cancel = 1, Modify, Release };

TEST_P(SplitOrderTest, WithoutTheRightItIsChangedPartByPart) {
  open("NNN");
  selectRowsOf({3});
  const COrders& row = *grid->selectedRecord();
  CellLook cancel;
  CGridColumnOrder_X_BtnTrail()(row, cancel);
  EXPECT_EQ(cancel.usable, !GetParam());
  for (const Qt::Key key : {Qt::Key_F4, Qt::Key_F5, Qt::Key_F6, Qt::Key_F7, Qt::Key_F8}) {
    const std::string sent = sentBy(key);
    EXPECT_EQ(sent.find("Group"), std::string::npos) << sent;
    EXPECT_EQ(sent.find(R"(OrderNo="3")") != std::string::npos, !GetParam()) << sent;
    EXPECT_EQ(sent.empty(), GetParam()) << "the row of the whole does not offer it";
    EXPECT_EQ(alerts.take(), GetParam() ? QStringList{textOf(Text::PartsChangedSingly)} : QStringList()) << key;
  }
  emit grid->menuRequested(grid->rowOf(row), OrderColumn::Symbol, {});
  const auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
  ASSERT_TRUE(menu);
  for (const int entry : {Cancel, Modify, Release})
    EXPECT_EQ(menu->actions()[entry]->isEnabled(), !GetParam()) << entry;
}

INSTANTIATE_TEST_SUITE_P(CombinedOrNot, SplitOrderTest, testing::Bool());

}  // namespace
