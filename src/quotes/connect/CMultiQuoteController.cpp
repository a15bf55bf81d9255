#include "quotes/connect/CMultiQuoteController.h"

#include "quotes/connect/CQuoteSSEView.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/views/CChildFrame.h"

bool CMultiQuoteController::hasRoom() const {
  constexpr int limit = 10;
  return listedRows_ + int(theApp().m_quotesSSE.frames().size()) < limit;
}

bool CMultiQuoteController::askForRoom() const {
  if (hasRoom()) return true;
  CAlertDlg::Show(Text::TooManyQuotes);
  return false;
}

CChildFrame* CMultiQuoteController::OpenQuoteSSE(const QString& symbol) {
  CChildFrame* frame = askForRoom() ? theApp().m_quotesSSE.OpenWindow() : nullptr;
  if (frame && !symbol.isEmpty()) static_cast<CQuoteSSEView*>(frame->GetActiveView())->borrow(symbol);
  return frame;
}

QString connectSymbol(const QString& code) { return code.rightJustified(6, u'0').right(6); }

QString connectExchange(const QString& symbol) {
  return symbol < u'5' ? QStringLiteral("SZSE") : QStringLiteral("SSE");
}
