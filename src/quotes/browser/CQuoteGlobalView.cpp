#include "quotes/browser/CQuoteGlobalView.h"

#include "shell/app/CHalvexClientApp.h"
#include "web/WebPage.h"

// Loads after this event, if still visible: a layout shows the windows of both zones, and then hides those of one.
void CQuoteGlobalView::showEvent(QShowEvent* event) {
  CPriceQuoteView::showEvent(event);
  QMetaObject::invokeMethod(this, &CQuoteGlobalView::load, Qt::QueuedConnection);
}

void CQuoteGlobalView::load() {
  const QString address = theApp().GetGeneralSetting(QStringLiteral("QuoteURL_Global"));
  const int language = theApp().GetLanguage();
  if (address.isEmpty() || !isVisible() || std::exchange(loadedLanguage_, language) == language) return;
  page().load(QUrl(address));
}

void CQuoteGlobalView::OnLanguageChanged() {
  CPriceQuoteView::OnLanguageChanged();
  load();
}

// Tries again after a change of the server's settings: the address may have been missing when the window opened.
void CQuoteGlobalView::OnModelChanged(const ModelChanges& changes) {
  if (changes.services) load();
}
