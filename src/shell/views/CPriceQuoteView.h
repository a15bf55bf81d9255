// The base of the windows that show a provider's web page. They send no requests and hear no pushes.
#pragma once

#include "shell/views/CProcessorView.h"

class WebPage;

class CPriceQuoteView : public CProcessorView {
  Q_OBJECT

 public:
  CPriceQuoteView();

 protected:
  WebPage& page() { return *page_; }

 private:
  WebPage* page_;
};
