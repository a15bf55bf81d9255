// Opens windows for menus, hotkeys, links and other windows. Of most kinds there is one, which then comes to the front;
// the others take a free slot of their family. Whether the locked layout forbids it is for the caller to look at. Part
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
  // Null when nothing was opened: all slots of the kind are taken.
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

  // Details of one order. An open window turns to the new one. `zoomType` is that of the window that asks.
  void OpenOrderDetail(int zoomType, const COrders& order);
  void OpenOrderDetailGlobal(int zoomType, const COrders& order);
  void OpenAIOrderDetail(const AIOrderRecord& order, int zoomType);
  // Copies the order into the target form.
  void OpenAIOrderInput(const AIOrderRecord& order);

  // Without dates, the window's own. An open one comes to the front with the new question.
  void OpenPLDetail(const QString& exchange, const QString& symbol, const QDate& from, const QDate& to);
  void OpenPLDetailForSymbol(const QString& symbol, const QString& exchange) { OpenPLDetail(exchange, symbol, {}, {}); }

  // After the server has answered with those that the user has not seen: only if one is in their language, and has not
  // come up by itself before. An open list comes to the front, and goes on showing what it did.
  void OnShowNotices();
  void OnShowAds();
  void OpenHotPickList(bool fromIndicator);

  // A symbol that a pad works with, for the quote windows that follow the pads.
  void ShowSymbolInQuotes(const QString& code);
  // A tile of Shanghai or Shenzhen has closed, and freed its slot: the stock that it took from the list goes back
  // there.
  void ReleaseSSEQuoteWindow(const QString& symbol);

 protected:
  // To the window of this kind, if it is open.
  static void tellWindow(WindowKind kind, int message, qintptr wParam, qintptr lParam = 0);

 private:
  CChildFrame* open(WindowKind kind, bool asTarget);

  QSet<QString> noticesBroughtUp_, adsBroughtUp_;  // by their ids
};
