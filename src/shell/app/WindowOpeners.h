// Opens windows for menus, hotkeys, links and other windows. If a kind has a single window, that comes to the front;
// windows of other kinds take a free slot of their family. The caller checks whether the locked layout allows it. Part
// of the application object.
#pragma once

#include <QDate>
#include <QSet>

#include "model/requests/OrderSide.h"

class AIOrderRecord;
class CChildFrame;
class COrders;
enum class WindowKind;

class WindowOpeners {
 public:
  // Null when all slots of the kind are taken.
  CChildFrame* OpenWindow(WindowKind kind) { return open(kind, true); }
  // The same for a window of a saved layout, which does not become the target of its family.
  CChildFrame* ReopenWindow(WindowKind kind) { return open(kind, false); }

  CChildFrame* OpenStylePad(WindowKind kind, bool autoTarget) { return open(kind, autoTarget); }
  CChildFrame* OpenGreyPad(OrderSide side);
  CChildFrame* OpenFractionalBuyPad();
  CChildFrame* OpenFractionalSellPad();
  CChildFrame* OpenOptionsPad();
  CChildFrame* OpenSimpleOptionsBuyPad();
  CChildFrame* OpenSimpleOptionsSellPad();
  CChildFrame* OpenQuotePage();
  CChildFrame* OpenCorvanMartQuote();
  CChildFrame* OpenOddLotWindow();

  // Shows the details of an order. An open window changes to the new one. `zoomType` is that of the calling window.
  void OpenOrderDetail(int zoomType, const COrders& order);
  void OpenOrderDetailGlobal(int zoomType, const COrders& order);
  void OpenAIOrderDetail(const AIOrderRecord& order, int zoomType);
  // Copies the order into the target form.
  void OpenAIOrderInput(const AIOrderRecord& order);

  // Without dates, the window keeps its own. An open window comes to the front and changes to the new query.
  void OpenPLDetail(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to);
  void OpenPLDetailForSymbol(const QString& symbol, const QString& exchange) { OpenPLDetail(exchange, symbol, {}, {}); }

  // Called when the server has sent the items that the user has not seen. Shows them only if one is in the user's
  // language, and has not been shown before. An open list comes to the front as it is.
  void OnShowNotices();
  void OnShowAds();
  void OpenHotPickList(bool fromIndicator);

  // Shows the symbol of an order pad in the quote windows that follow the pads.
  void ShowSymbolInQuotes(const QString& code);
  // Called when a tile of Shanghai or Shenzhen has closed: the stock that it took from the list goes back there.
  void ReleaseSSEQuoteWindow(const QString& symbol);

 protected:
  // Posts a message to the window of this kind, if it is open.
  static void tellWindow(WindowKind kind, int message, qintptr wParam, qintptr lParam = 0);

 private:
  CChildFrame* open(WindowKind kind, bool asTarget);

  QSet<QString> noticesBroughtUp_, adsBroughtUp_;  // by their ids
};
