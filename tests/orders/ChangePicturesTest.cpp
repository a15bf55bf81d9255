// Pictures of the dialogs that change orders, for the eye: build/pictures/orders.
#include <QCheckBox>
#include <QDir>

#include "orders/ChangeFixture.h"
#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderAlgoDlg.h"
#include "orders/change/COrderModifyAutoAlgoDlg.h"
#include "orders/change/COrderModifyDlg.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "orders/change/COrderStatusFilterDlg.h"

namespace {

class ChangePictures : public ChangeFixture {
 protected:
  void take(QWidget& dialog, const char* name) {
    show(dialog);
    settleAll();
    const auto buttons = dialog.findChildren<QPushButton*>();
    for (const char* size : {"S", "L"}) {
      const auto sized = std::find_if(buttons.begin(), buttons.end(),
                                      [size](const QPushButton* b) { return b->text() == QLatin1String(size); });
      if (sized != buttons.end()) (*sized)->click();
      settle();
      EXPECT_TRUE(dialog.grab().save(QStringLiteral(HALVEX_BINARY_DIR "/pictures/orders/change-%1-%2-%3.png")
                                         .arg(QLatin1String(name))
                                         .arg(app.GetLanguage())
                                         .arg(QLatin1String(size))));
      if (sized == buttons.end()) break;
    }
  }
};

TEST_F(ChangePictures, InTwoLanguagesAndSizes) {
  ASSERT_TRUE(QDir().mkpath(QStringLiteral(HALVEX_BINARY_DIR "/pictures/orders")));
  app.m_nUserLevel = 2;
  gate.answers["ORDERS_AVERAGEPRICE_BYACCOUNT"] =
      "<ANSWERS><ROW Exchange='HKG' Symbol='00728' Side='B' AveragePrice='41.2345' TotalQty='120000' "
      "TotalValue='4948140' Currency='HKD' XRate='1'/><ROW Exchange='HKG' Symbol='00005' Side='S' AveragePrice='63.05' "
      "TotalQty='4000' TotalValue='252200' Currency='HKD' XRate='1'/></ANSWERS>";
  const std::string automatic = "NNN0" + std::string(20, 'N') + "PNNNNNY";
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    take(*std::make_unique<COrderModifyDlg>(setOrder(), OrderChange()), "modify");
    take(*std::make_unique<COrderModifyDlg>(setOrder({{"Side", "S"}}), OrderChange{.what = OrderChange::Cancel}),
         "cancel");
    const std::string leg = "NNN2" + std::string(43, 'N') + "S";
    take(*std::make_unique<COrderModifyDlg>(setOrder({{"Side", "S"},
                                                      {"StatusFlag", leg},
                                                      {"TriggerSymbol", "HSI"},
                                                      {"TriggerPx", "23456"},
                                                      {"OCOPx", "40"},
                                                      {"OCOTrigPx", "40"}}),
                                            OrderChange{.what = OrderChange::Quantity}),
         "everything");
    const std::string part = "NNN0" + std::string(19, 'N') + "Y";
    take(*std::make_unique<COrderModifyGroupDlg>(setOrder({{"StatusFlag", part}}), OrderChange()), "group");
    COrderModifyDlg lost(setOrder(), {.price = 41.3});
    show(lost);
    const auto buttons = lost.findChildren<QPushButton*>();
    QPushButton* confirm = *std::find_if(buttons.begin(), buttons.end(), [](auto* b) { return b->isDefault(); });
    confirm->click();
    gate.connected = false;
    gate.forgetAnswers();
    waitFor([&] { return confirm->isEnabled(); });
    gate.connected = true;
    take(lost, "lost");
    COrderAlgoDlg algo(setOrder());
    show(algo);
    for (const int condition : {0, 2}) algo.findChildren<QCheckBox*>()[condition]->click();
    take(algo, "algo");
    take(*std::make_unique<COrderModifyAutoAlgoDlg>(
             setOrder({{"Side", "S"}, {"StatusFlag", automatic}, {"BSpd", "3"}, {"MxLp", "1"}})),
         "auto");
    take(*std::make_unique<COrderStatusFilterDlg>(OrderStatusFilter{true, false, true}), "statuses");
    CFillAvgView averages(0);
    take(averages, "averages");
    CFillAvgView largeAverages(2);
    take(largeAverages, "averages-large");
  }
}

}  // namespace
