#include "quotes/browser/CQuoteGlobalView.h"

#include "shell/app/CHalvexClientApp.h"
#include "web/WebPage.h"

void CQuoteGlobalView::load() {
  const QString address = theApp().GetGeneralSetting(QStringLiteral("QuoteURL_Global"));
  hasAddress_ = !address.isEmpty();
  if (hasAddress_) page().load(QUrl(address));
}

// The address may have been lost on the way when the window opened.
void CQuoteGlobalView::OnModelChanged(const ModelChanges& changes) {
  if (changes.services && !hasAddress_) load();
}
