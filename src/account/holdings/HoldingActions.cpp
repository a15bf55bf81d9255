#include "account/holdings/HoldingActions.h"

#include <QMenu>

#include "account/holdings/HoldingSale.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/windows/PriceAlertWindow.h"
#include "shell/windows/WindowKind.h"
#include "trading/OrderOpeners.h"

namespace {

bool agreesToKeepOddLot(const HoldingSale& sale) {
  const QStringList quantities{FormatNumber(sale.quantity, 0, true), FormatNumber(sale.oddLot, 0, true)};
  CMessageDlg question;
  question.SetTitleAndText(Text::InstrumentBalanceTitle, fillIn(textOf(Text::ConfirmFillLeavingOddLot), quantities));
  return question.DoModal();
}

}  // namespace

void sellHolding(const CInstrumentBalance& holding, Zone zone, bool isChoiceCertain) {
  const HoldingSale sale = saleOf(holding, zone);
  if (sale.kind == HoldingSale::NotPossible) return;
  if (sale.kind == HoldingSale::NothingToSell) return CAlertDlg::Show(Text::NoBalanceToSell);
  if (sale.kind == HoldingSale::WholeLotsOnly && !agreesToKeepOddLot(sale)) return;
  if (!holding.isLinked()) return;  // the storage was cleared during the question
  orderOpeners().OpenOrderFromHolding({.exchange = holding.Exchange,
                                       .symbol = holding.Symbol,
                                       .orderType = sale.orderType,
                                       .zone = zone,
                                       .quantity = sale.quantity,
                                       .side = SellSide,
                                       .isChoiceCertain = isChoiceCertain});
}

void showProfitOf(const std::vector<const CInstrumentBalance*>& selected, Zone zone) {
  if (selected.empty())
    theApp().OpenWindow(zone.pick(WindowKind::PLEnquiryView, WindowKind::PLEnquiryViewGlobal));
  else if (selected.size() == 1)
    theApp().OpenPLDetailForSymbol(selected.front()->Symbol, selected.front()->Exchange);
}

void showHoldingMenu(const CInstrumentBalance& holding, QWidget& list, const QPoint& at) {
  auto* menu = new QMenu(&list);  // not by exec(): the list may be closed while the menu is open
  menu->setAttribute(Qt::WA_DeleteOnClose);
  menu->addAction(textOf(Text::PriceAlertTitle), &list, [&holding] {
    openPriceAlert({holding.Symbol, holding.Exchange}, holding.CurPx);
  });
  menu->popup(at);
}
