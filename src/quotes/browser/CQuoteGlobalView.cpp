#include "quotes/browser/CQuoteGlobalView.h"

#include "shell/app/CHalvexClientApp.h"
#include "web/WebPage.h"

// The windows of both zones open together, and one half is hidden at once: its page would run for nobody.
void CQuoteGlobalView::showEvent(QShowEvent* event) {
  CPriceQuoteView::showEvent(event);
  QMetaObject::invokeMethod(this, &CQuoteGlobalView::load, Qt::QueuedConnection);
}

void CQuoteGlobalView::load() {
  if (hasAddress_ || !isVisible()) return;
  const QString address = theApp().GetGeneralSetting(QStringLiteral("QuoteURL_Global"));
  hasAddress_ = !address.isEmpty();
  if (hasAddress_) page().load(QUrl(address));
}

// The address may have been lost on the way when the window opened.
void CQuoteGlobalView::OnModelChanged(const ModelChanges& changes) {
  if (changes.services) load();
}
