#include "quotes/panels/AlertMenu.h"

#include <QMenu>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/windows/PriceAlertWindow.h"

void offerPriceAlert(QWidget& window, const QPoint& onScreen, const QString& code, double price, bool isBaseOfChange) {
  if (price <= 0) return;
  auto* menu = new QMenu(&window);  // popup(), not exec(): the window may close while it is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  menu->addAction(textOf(Text::PriceAlertTitle), &window, [=] {
    const InstrumentKey stock{code, QStringLiteral("HKG")};
    isBaseOfChange ? openChangeAlert(stock) : openPriceAlert(stock, price);
  });
  menu->popup(onScreen);
}
