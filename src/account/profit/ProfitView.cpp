#include "account/profit/ProfitView.h"

#include "account/profit/ProfitHelp.h"
#include "model/MarketTime.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/MessageText.h"

ProfitView::ProfitView(Zone zone, QSize size, int titleId)
    : QueryView(zone, size),
      titleId_(titleId),
      exchange_(new ZoneExchangeBox(zone, ZoneExchangeBox::WithProfitAndLoss)),
      days_([zone] {
        const QDate today = tradingDayOf(zone);
        return SpanChoice{firstProfitSpan(today), profitDays(zone, today)};
      }) {
  captionButtons.help = true;
  texts.title(this, titleId);
  captionIcon = look::Icon::Quote;
  addField(Text::Exchange, exchange_);
}

void ProfitView::ShowHelp() { ShowPLHelp(); }

void ProfitView::addDayFields() {
  addField(Text::FromDate, days_.from);
  addField(Text::ToDate, days_.to);
}

bool ProfitView::checkFields() {
  const DateSpan span = days_.span();
  if (span.from <= span.to) return true;
  CAlertDlg alert;
  alert.SetPlainText(invalidDateText(Text::FromDate, profitDays(zone_, span.to).from, span.to));
  alert.DoModal();
  days_.from->setFocus();
  return false;
}

void ProfitView::showRefusal(const XmlNode& error) {
  QueryView::showRefusal(error);  // a line in the window, which stays when the alert is closed
  if (isAncestorOf(platform::focusAround(*this))) alertRefusal(titleId_, error);  // the keyboard is here
}

void alertRefusal(int titleId, const XmlNode& error) {
  CAlertDlg alert;
  alert.m_nHeadingId = titleId;
  alert.SetReply(error);
  alert.DoModal();
}
