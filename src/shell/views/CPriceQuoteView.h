// The base of the windows that show a provider's web page. They send no requests and hear no pushes.
#pragma once

#include "shell/views/CProcessorView.h"

class WebPage;

class CPriceQuoteView : public CProcessorView {
  Q_OBJECT

 public:
  CPriceQuoteView();

  WebPage& page() const { return *page_; }
  QSize sizeHint() const override { return {760, 460}; }
  void ApplyZoom() override {}  // a page has sizes of its own

 protected:
  virtual WebPage& shownPage() const { return page(); }
  QStringList GetLayoutFields() const override;  // how large the user has made the page, in percent
  void RestoreLayoutFields(const QStringList& fields) override;

 private:
  WebPage* page_;
};
