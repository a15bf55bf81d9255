#include "quotes/browser/CQuoteGlobalView.h"

#include "shell/app/CHalvexClientApp.h"
#include "web/WebPage.h"

void CQuoteGlobalView::OnInitialUpdate() {
  const QString address = theApp().GetGeneralSetting(QStringLiteral("QuoteURL_Global"));
  if (!address.isEmpty()) page().load(QUrl(address));
}
