// Pictures of the order windows, for the eye: build/pictures/orders.
#include <QDir>

#include "controls/edit/CSymbolEdit.h"
#include "orders/OrdersFixture.h"
#include "orders/entry/CFeeCalculatorView.h"
#include "orders/entry/COrderTicketView.h"

namespace {

class OrderPictures : public OrdersFixture {};

TEST_F(OrderPictures, PadsInTwoLanguagesAtThreeSizes) {
  const QString folder = QStringLiteral(HALVEX_BINARY_DIR "/pictures/orders/");
  ASSERT_TRUE(QDir().mkpath(folder));
  const std::pair<WindowKind, const char*> pads[] = {{WindowKind::OrderInputQuickHKG, "quick"},
                                                     {WindowKind::OrderInputHKG, "full"},
                                                     {WindowKind::OrderInputLongHKG, "long"},
                                                     {WindowKind::OrderInputOCO, "oco"}};
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    for (const auto& [kind, name] : pads) {
      auto* pad = open<COrderTicketView>(kind);
      pad->findChild<CSymbolEdit*>()->setFocus();
      type("728");
      press(Qt::Key_Tab);
      settleAll();
      for (const int zoom : {0, 1, 2}) {
        pad->SetZoomType(zoom);
        pad->ApplyZoom();
        settle();
        EXPECT_TRUE(pad->GetParentFrame()->grab().save(
            folder + QStringLiteral("%1-%2-%3.png").arg(QLatin1String(name)).arg(language).arg("SML"[zoom])));
      }
      pad->GetParentFrame()->closeFrame();
    }
  }
}

TEST_F(OrderPictures, WhatTheUserConfirmsAndWhatItCosts) {
  const QString folder = QStringLiteral(HALVEX_BINARY_DIR "/pictures/orders/");
  ASSERT_TRUE(QDir().mkpath(folder));
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  for (const int language : {0, 1}) {
    app.m_pLogonInfo->Language = language;
    auto* pad = open<COrderTicketView>(WindowKind::OrderInputHKG);
    pad->findChild<CSymbolEdit*>()->setFocus();
    type("728");
    press(Qt::Key_Tab);
    settleAll();
    inNextDialog([&](QWidget& dialog) {
      EXPECT_TRUE(dialog.grab().save(folder + QStringLiteral("confirm-%1.png").arg(language)));
      static_cast<QDialog&>(dialog).reject();
    });
    pad->SubmitOrder(OrderSide(language));
    CFeeCalculatorView::open("HKG", "00728", 41.25, 500);
    settle();
    EXPECT_TRUE(CFeeCalculatorView::current()->GetParentFrame()->grab().save(
        folder + QStringLiteral("fees-%1.png").arg(language)));
    CFeeCalculatorView::current()->GetParentFrame()->closeFrame();
    pad->GetParentFrame()->closeFrame();
  }
}

}  // namespace
